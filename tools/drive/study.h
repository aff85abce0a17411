#pragma once
// Fills the layouts of screens that have no class yet with what the tables say, to look at them:
//
//     study fair 1460           the winter fair with so much gingerbread        study thanks 499     its second page
void addStudy();

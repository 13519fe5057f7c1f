import { readFileSync } from 'node:fs';
import { checkFeatures, checkImports, checkPages } from './lib/import-rules';
import { listSourceFiles } from './lib/source-files';

const sources = new Map(['src', 'practice'].flatMap(listSourceFiles).map((file) => [file, readFileSync(file, 'utf8')]));
const faults = [
  ...Array.from(sources).flatMap(([file, source]) => checkImports(file, source)),
  ...checkFeatures(sources),
  ...checkPages(sources),
];

for (const fault of faults) console.error(fault);
process.exitCode = faults.length > 0 ? 1 : 0;

import { readFileSync } from 'node:fs';
import { checkImports } from './lib/import-rules';
import { listSourceFiles } from './lib/source-files';

const faults = ['src', 'practice']
  .flatMap(listSourceFiles)
  .flatMap((file) => checkImports(file, readFileSync(file, 'utf8')));

for (const fault of faults) console.error(fault);
process.exitCode = faults.length > 0 ? 1 : 0;

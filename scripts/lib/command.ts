import { spawn } from 'node:child_process';
import { constants, setPriority } from 'node:os';

export interface Outcome {
  ok: boolean;
  /** What the command wrote to both of its streams. */
  output: string;
}

export interface CommandOptions {
  env?: Record<string, string>;
  /** Takes only what all else leaves of the processor. */
  lowPriority?: boolean;
}

/** Runs a command to its end without showing what it prints. */
export function runCommand(command: string, args: string[], options: CommandOptions = {}): Promise<Outcome> {
  const { env, lowPriority } = options;
  return new Promise((resolve) => {
    const child = spawn(command, args, { env: { ...process.env, ...env }, stdio: ['ignore', 'pipe', 'pipe'] });
    if (lowPriority && child.pid) setPriority(child.pid, constants.priority.PRIORITY_LOW);
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => (output += chunk));
    child.on('error', (error) => resolve({ ok: false, output: error.message }));
    child.on('close', (code) => resolve({ ok: code === 0, output }));
  });
}

/** Runs the command of an installed package. */
export function runTool(tool: string, args: string[], options?: CommandOptions): Promise<Outcome> {
  return runCommand(`node_modules/.bin/${tool}`, args, options);
}

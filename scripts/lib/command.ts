import { spawn } from 'node:child_process';

export interface Outcome {
  ok: boolean;
  /** What the command wrote to both of its streams. */
  output: string;
}

/** Runs a command to its end without showing what it prints. */
export function runCommand(command: string, args: string[], env: Record<string, string> = {}): Promise<Outcome> {
  return new Promise((resolve) => {
    const child = spawn(command, args, { env: { ...process.env, ...env }, stdio: ['ignore', 'pipe', 'pipe'] });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => (output += chunk));
    child.on('error', (error) => resolve({ ok: false, output: error.message }));
    child.on('close', (code) => resolve({ ok: code === 0, output }));
  });
}

/** Runs the command of an installed package. */
export function runTool(tool: string, args: string[], env?: Record<string, string>): Promise<Outcome> {
  return runCommand(`node_modules/.bin/${tool}`, args, env);
}

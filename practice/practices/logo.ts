/*
 * Serves the practice logo from the assets folder and tells its URL, or null if the image isn't
 * there.
 */
import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';

const LOGO_FILE = join(__dirname, '../../assets/practice/logo.png');
const LOGO_PATH = '/practice-logo.png';

/**
 * Call it once the server listens, since the platform's origin is empty until then.
 */
export function logoURL({ origin }: Platform): string | null {
  return existsSync(LOGO_FILE) ? origin + LOGO_PATH : null;
}

export function addLogoRoute(server: FastifyInstance): void {
  server.get(LOGO_PATH, async (_request, reply) => reply.type('image/png').send(await readFile(LOGO_FILE)));
}

import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';
import type { User } from '../data/user';
import type { Attachment, Visit } from '../data/visit';
import { Input } from '../http/input';
import { forbidden } from '../http/refusal';
import { visitRequest } from './access';
import { announce } from './announce';

/** A file just uploaded has its id under `blob`, one that was stored before at the top. */
export function readAttachment(entry: unknown, uploader: User): Attachment {
  const input = new Input(entry);
  return {
    blob_id: input.record('blob').text('blob_id') || input.requiredText('blob_id'),
    filename: input.text('filename') || input.text('fileName'),
    user_id: uploader.id,
    created_at: new Date().toISOString(),
  };
}

function attach(platform: Platform, visit: Visit, attachments: Attachment[]) {
  for (const attachment of attachments) {
    if (!visit.attachments.some(({ blob_id }) => blob_id === attachment.blob_id)) visit.attachments.push(attachment);
    announce(platform, visit, 'visitAttachmentAdded', { attachment });
  }
  return { success: true, attachments: visit.attachments };
}

export function addAttachmentRoutes(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v2/visits/:visitID/add_attachments', (request) => {
    const { user, visit, input } = visitRequest(platform, request);
    return attach(
      platform,
      visit,
      input.list('attachments').map((entry) => readAttachment(entry, user)),
    );
  });

  server.post('/api/v2/visits/:visitID/attachment_upload', (request) => {
    const { user, visit, input } = visitRequest(platform, request);
    return attach(platform, visit, [readAttachment(input.fields, user)]);
  });

  server.post('/api/v2/visits/:visitID/remove_attachment', (request) => {
    const { user, visit, input } = visitRequest(platform, request);
    const blob_id = input.requiredText('attachment_blob_id');
    const stored = visit.attachments.find((attachment) => attachment.blob_id === blob_id);
    if (stored?.user_id !== undefined && stored.user_id !== user.id) throw forbidden();
    visit.attachments = visit.attachments.filter((attachment) => attachment.blob_id !== blob_id);
    announce(platform, visit, 'visitAttachmentRemoved', { attachment: { blob_id } });
    return { success: true, attachments: visit.attachments };
  });
}

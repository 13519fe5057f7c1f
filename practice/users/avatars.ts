/*
 * Takes in profile pictures, keeps them in memory per platform and serves them under a random
 * name. An upload stores the bytes, points the user's avatar_id at them and announces the new
 * links over push. The links carry the avatar ID in the file name, from which the picture route
 * finds the bytes again.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { TEST_AVATAR_ID } from '#/devtools/fixtures/test-users';
import { areaState, type Platform } from '../area';
import { randomHex } from '../data/tokens';
import type { User } from '../data/user';
import { ownUser, signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { invalid, notFound } from '../http/refusal';
import { userChannel } from '../push/channels';

/**
 * Anchored at both ends, so other image types such as image/svg+xml are refused.
 */
const PICTURE_TYPE = /^image\/(jpeg|png|gif|webp|bmp|heic)$/;
/**
 * Both paths name the person as userID, so one handler serves them; guarantorID isn't read.
 */
const AVATAR_PATHS = [
  '/api/v2/current_user/:userID/avatar',
  '/api/v2/current_user/:guarantorID/dependents/:userID/avatar',
];

/** One coloured pixel, which the fixtures' picture links lead to. */
const SAMPLE_PNG = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAADElEQVR4nGOYv+IWAAQLAiLabeSgAAAAAElFTkSuQmCC';

const picturesOf = areaState(
  () =>
    new Map<string, { type: string; bytes: Buffer }>([
      [TEST_AVATAR_ID, { type: 'image/png', bytes: Buffer.from(SAMPLE_PNG, 'base64') }],
    ]),
);

/** Every size is the picture as it came. */
export function avatarURLs({ origin }: Platform, { avatar_id }: User) {
  // Without an avatar every size is null, not a broken link.
  const url = (size: string) => avatar_id && `${origin}/avatars/${avatar_id}_${size}.jpg`;
  return { large: url('large'), medium: url('medium'), thumb: url('thumb'), tiny: url('tiny') };
}

async function readPicture(request: FastifyRequest) {
  const file = request.isMultipart() ? await request.file() : undefined;
  const bytes = await file?.toBuffer();
  // Refuses a request that isn't multipart, one without a file, an empty file and a type not
  // listed above.
  if (!file || !bytes?.length || !PICTURE_TYPE.test(file.mimetype)) throw invalid('The file is no picture.');
  return { type: file.mimetype, bytes };
}

export function addAvatarRoutes(server: FastifyInstance, platform: Platform): void {
  const pictures = picturesOf(platform);

  function removeAvatar(user: User): void {
    if (user.avatar_id) pictures.delete(user.avatar_id);
    user.avatar_id = null;
  }

  for (const path of AVATAR_PATHS) {
    server.post(path, async (request) => {
      const user = ownUser(platform, request, inputOf(request).text('userID'));
      // Read before the old avatar is removed, so a refused upload leaves that one in place.
      const picture = await readPicture(request);
      removeAvatar(user);
      // A new ID for each upload changes the links too, so an image cached under the old link
      // isn't shown for the new picture.
      user.avatar_id = randomHex(32);
      pictures.set(user.avatar_id, picture);

      // The uploader's channel: the app doesn't listen on that of a dependent added since it signed in.
      const channel = userChannel(signedInUser(platform, request));
      // Sent only after the picture is stored, so the links already work when the app receives
      // them.
      platform.push.trigger(channel, 'avatarUploadComplete', { user_id: user.id, ...avatarURLs(platform, user) });
      return { success: true };
    });

    server.delete(path, (request) => {
      removeAvatar(ownUser(platform, request, inputOf(request).text('userID')));
      return { success: true };
    });
  }

  // Image views send no token; the random name is what keeps a picture private.
  server.get('/avatars/:file', (request, reply) => {
    // Undoes avatarURLs: "ab12_thumb.jpg" gives "ab12", and the size is ignored.
    const [id = ''] = inputOf(request).text('file').split('_');
    const picture = pictures.get(id);
    if (!picture) throw notFound('Picture');
    return reply.type(picture.type).send(picture.bytes);
  });
}

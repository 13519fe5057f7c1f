import type { Area } from '../area';

const CAMERA_HELP = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Allowing camera and microphone</title>
<body style="font: 17px/1.5 sans-serif; max-width: 32em; margin: 0 auto; padding: 24px">
<h1>Allowing camera and microphone</h1>
<p><b>On a phone:</b> open Settings, choose this app, and allow Camera and Microphone.</p>
<p><b>In a browser:</b> press the icon beside the page's address, and allow Camera and Microphone.</p>
<p>Then go back to your visit.</p>
</html>`;

/** Stands where a practice's support site would, with a written page in place of its help video. */
export const supportArea: Area = {
  routes(server) {
    server.get('/support/camera', (_request, reply) => reply.type('text/html').send(CAMERA_HELP));
  },
};

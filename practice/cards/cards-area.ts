import type { Area } from '../area';
import { addProcessorRoutes } from './processor';
import { addSavedCardRoutes } from './saved-cards';

export const cardsArea: Area = {
  routes(server, platform) {
    addProcessorRoutes(server, platform);
    addSavedCardRoutes(server, platform);
  },
};

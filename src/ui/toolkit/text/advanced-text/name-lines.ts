/** How many lines a person's name may take. Cut to one, it loses the surname that tells two people apart. */
export const NAME_LINES = 5;

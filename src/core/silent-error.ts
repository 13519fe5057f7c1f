/** What a work ends in when it stops for a reason that the person knows. They are told nothing, and what follows is left. */
export class SilentError extends Error {}

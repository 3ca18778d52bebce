/** Route data: the screen gets the whole window, without footer and with its title in the header. */
export const FULLSCREEN = { fullscreen: true };

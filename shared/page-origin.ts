// The page's own address, the same at every launch: browser storage lives by it.

export const PAGE_SCHEME = 'mirevo';
export const PAGE_URL = `${PAGE_SCHEME}://localhost/`;

/** The page's origin under Electron, and under our shell, which serves a scheme as a host name. */
export const PAGE_ORIGINS = [`${PAGE_SCHEME}://localhost`, `http://${PAGE_SCHEME}.localhost`] as const;

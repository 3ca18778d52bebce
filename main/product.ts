/**
 * Holds the fixed names, identifier and address of the desktop application.
 */
export const APPLICATION_NAME = 'Mirevo';
export const APPLICATION_ID = 'example.mirevo.desktop';
export const WINDOW_TITLE = 'Mirevo Desktop';
export const WEBSITE_URL = 'https://mirevo.example';

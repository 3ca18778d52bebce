import { answersText, endpoint } from '#shared/api/endpoint';

/** `file` is the slug of a page under "/about", followed by ".md". */
export const getDocument = endpoint('GET', '/resources/md/about/:file', { answer: answersText });

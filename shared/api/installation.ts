/*
 * Declares two parameterless GET requests, for the health of the server and for news items.
 */
import { answers, endpoint } from '#shared/api/endpoint';

export interface DesktopNewsItem {
  id: string;
  /**
   * The intersection admits any string yet keeps the four literals as editor suggestions, so a
   * reader needs a fallback.
   */
  type: 'feature' | 'update' | 'release' | 'announcement' | (string & {});
  title: string;
  date: string;
  description: string;
  link?: string;
}

export const getHealth = endpoint('GET', '/actuator/health', {
  answer: answers<{ status: 'UP' }>(),
});

export const getNews = endpoint('GET', '/api/desktop/news', {
  answer: answers<DesktopNewsItem[]>(),
});

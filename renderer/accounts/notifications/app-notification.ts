/**
 * Shapes shared by the notification list, the bell and the sample data. `isArchived` places a
 * notification in the inbox or the archive and is independent of `status`, so moving between the
 * two need not change whether it is read.
 */
export type NotificationSeverity = 'ERROR' | 'WARNING' | 'INFO' | 'SUCCESS';

export type NotificationType =
  | 'FILE_SHARING_FAILED'
  | 'ANALYSIS_COMPLETE'
  | 'SYSTEM_UPDATE'
  | 'QUOTA_WARNING'
  | 'LICENSE_EXPIRING';

/** Screens show and search the English one. */
interface Translated {
  pl: string;
  en: string;
}

export interface AppNotification {
  _id: string;
  userId: string;
  type: NotificationType;
  severity: NotificationSeverity;
  status: 'UNREAD' | 'READ';
  isArchived: boolean;
  actionRequired: boolean;
  /**
   * An ISO 8601 string in UTC, which the service parses to sort by age.
   */
  createdAt: string;
  updatedAt: string;
  deduplicationKey: string;
  context: { jobId: string; resourceType: string; reason: string; correlationId: string };
  title: Translated;
  message: Translated;
  /** Each `url` is a path of the application. */
  links: { rel: string; label: Translated; url: string }[];
  delivery: { ui: boolean; email: { enabled: boolean; status: string } };
}

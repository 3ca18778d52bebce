// No server sends notifications, so these stand in for them.
import type { AppNotification, NotificationSeverity, NotificationType } from './app-notification';

/**
 * LICENSE_EXPIRING is not among them, so it occurs in the fixed samples but never in a simulated
 * arrival.
 */
const ARRIVING_TYPES = ['FILE_SHARING_FAILED', 'ANALYSIS_COMPLETE', 'SYSTEM_UPDATE', 'QUOTA_WARNING'] as const;
const SEVERITIES = ['ERROR', 'WARNING', 'INFO', 'SUCCESS'] as const;

/**
 * Built once, when the module loads, so the ages count from then. The numbers must differ from
 * each other, as the ids are made from them.
 */
export const SAMPLE_NOTIFICATIONS: readonly AppNotification[] = [
  sample(101, 'FILE_SHARING_FAILED', 'ERROR', 'UNREAD'),
  sample(102, 'ANALYSIS_COMPLETE', 'SUCCESS', 'UNREAD'),
  sample(103, 'SYSTEM_UPDATE', 'INFO', 'READ'),
  sample(104, 'QUOTA_WARNING', 'WARNING', 'UNREAD'),
  sample(105, 'ANALYSIS_COMPLETE', 'SUCCESS', 'READ'),
  sample(106, 'LICENSE_EXPIRING', 'WARNING', 'UNREAD'),
];

/** An unread one with an id that none of `present` has. */
export function randomNotification(present: readonly AppNotification[]): AppNotification {
  // Draws again until the id is free, which needs a free number among the 100,000 possible ones.
  for (;;) {
    const drawn = sample(randomBelow(100_000), oneOf(ARRIVING_TYPES), oneOf(SEVERITIES), 'UNREAD');
    if (!present.some(({ _id }) => _id === drawn._id)) return drawn;
  }
}

/**
 * The number ties the parts together: 104 gives the id `notif_104`, the job `j104` and the link
 * `/jobs/j104`. The title follows the type, while message, reason and `actionRequired` follow the
 * severity.
 */
function sample(
  number: number,
  type: NotificationType,
  severity: NotificationSeverity,
  status: AppNotification['status'],
): AppNotification {
  // Up to 10,000,000 ms back, which is under 2 hours 47 minutes, so a new sample reads "2h ago" at
  // the oldest.
  const createdAt = new Date(Date.now() - randomBelow(10_000_000)).toISOString();
  return {
    _id: `notif_${number}`,
    userId: 'sample-user',
    type,
    severity,
    status,
    isArchived: false,
    actionRequired: severity === 'ERROR',
    createdAt,
    updatedAt: createdAt,
    deduplicationKey: `job:j${number}`,
    context: {
      jobId: `j${number}`,
      resourceType: 'FILE_SHARE',
      reason: severity === 'ERROR' ? 'INSUFFICIENT_STORAGE' : 'ROUTINE_CHECK',
      correlationId: `SHARE-2026-01-${number}`,
    },
    title: { pl: 'Powiadomienie systemowe', en: titleOf(type, number) },
    message: { pl: 'Szczegóły znajdziesz na stronie zadania.', en: messageOf(severity) },
    links: [{ rel: 'job', label: { pl: 'Zobacz zadanie', en: 'View job' }, url: `/jobs/j${number}` }],
    delivery: { ui: true, email: { enabled: true, status: 'PENDING' } },
  };
}

function titleOf(type: NotificationType, number: number): string {
  if (type === 'FILE_SHARING_FAILED') return 'File sharing failed';
  // The remaining types share one title; a search still tells them apart, because it also looks at
  // the type.
  return type === 'ANALYSIS_COMPLETE' ? `Analysis #${number} is complete` : 'System maintenance';
}

function messageOf(severity: NotificationSeverity): string {
  if (severity === 'ERROR') return 'There is insufficient storage. Free some space or contact your administrator.';
  if (severity === 'SUCCESS') return 'The genome sequencing analysis finished successfully.';
  return 'Maintenance is scheduled for Sunday night.';
}

function randomBelow(limit: number): number {
  // `Math.random` stays below 1, so the result runs from 0 to `limit - 1`: with a limit of 4, 0.5
  // gives 2.
  return Math.floor(Math.random() * limit);
}

/**
 * The type demands at least one choice, which makes `choices[0]` a valid fallback for an index
 * that the compiler cannot prove to be in range.
 */
function oneOf<Choice>(choices: readonly [Choice, ...Choice[]]): Choice {
  return choices[randomBelow(choices.length)] ?? choices[0];
}

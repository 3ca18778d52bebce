import type { ActionResult, AuditEventType } from '#shared/enumerations';

export interface AuditEvent {
  id: number;
  createdAt: string;
  eventCategory: string;
  eventType: AuditEventType;
  action: { result: ActionResult; operation: string; reason?: string };
  /** Who really acted: during an impersonation, the administrator. Nobody has the id 0. */
  actor: {
    id: number;
    publicId?: string;
    type: 'USER' | 'LOCAL_USER' | 'ANONYMOUS';
    roles: string[];
    userDetails?: { login: string };
  };
  subject?: { id: string; type: string };
  context?: { source: string; ip?: string; userAgent?: string };
  metadata?: Record<string, unknown>;
}

/*
 * Shows a workspace status as a small uppercase tag whose colour follows the input.
 */
import { Component, computed, input } from '@angular/core';
import type { WorkspaceStatus } from '#shared/enumerations';

const STATUS_CLASSES: Record<WorkspaceStatus, string> = {
  DRAFT: 'text-secondary',
  REVIEW: 'text-warning',
  FINAL: 'text-success',
  ARCHIVED: 'font-normal text-muted italic',
};

function getStatusClass(status: WorkspaceStatus): string {
  // The type promises a hit, but a status outside the table at run time still gets
  // `text-secondary`, the same class as DRAFT.
  return STATUS_CLASSES[status] ?? 'text-secondary';
}

@Component({
  selector: 'app-workspace-status-tag',
  host: { class: 'tag shrink-0 border border-current/25 text-2xs uppercase', '[class]': 'statusClass()' },
  template: '{{ status() }}',
})
export class WorkspaceStatusTag {
  readonly status = input.required<WorkspaceStatus>();

  protected readonly statusClass = computed(() => getStatusClass(this.status()));
}

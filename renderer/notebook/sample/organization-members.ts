import { firstValueFrom } from 'rxjs';
import type { Assignee } from '#shared/sample';
import type { ApiService } from '../../frame/api/api-service';

/** The heads and staff of all the user's organisations, by name, each person once. */
export async function loadOrganizationMembers(api: ApiService): Promise<Assignee[]> {
  const members: Assignee[] = [];
  for (const { id } of (await firstValueFrom(api.myOrganizations())) ?? []) {
    const { head, staff } = await firstValueFrom(api.organizationDetails(id));
    members.push(...(head ? [head] : []), ...(staff ?? []));
  }
  return members
    .toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? ''))
    .filter(({ id }, index, all) => id == null || all.findIndex((other) => other.id === id) === index);
}

import { firstValueFrom } from 'rxjs';
import type { Assignee } from '#shared/sample';
import type { ApiService } from '../../frame/api/api-service';

/** Head and staff of each organisation, each person once. An organisation that fails is left out. */
export async function assigneeChoices(api: ApiService, organizations: readonly { id: number }[]): Promise<Assignee[]> {
  const names = new Map<number, string>();
  for (const { id } of organizations) {
    try {
      const { head, staff } = await firstValueFrom(api.organizationDetails(id));
      for (const person of [head, ...staff]) if (person?.id && person.name) names.set(person.id, person.name);
    } catch (error) {
      console.error(`Failed to fetch organization details for org ${id}:`, error);
    }
  }
  return [...names].map(([id, name]) => ({ id, name }));
}

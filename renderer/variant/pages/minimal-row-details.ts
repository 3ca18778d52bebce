import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstChangedBase } from '#shared/first-changed-base';
import { APP_RUNTIME_PLATFORM } from '../../frame/boot/runtime-tokens';
import { rowVariantText } from '../../table/dataframe/dataframe-cells';
import type { LooseRow } from '../../table/in-memory/row-matching';

@Component({
  selector: 'app-minimal-row-details',
  imports: [RouterLink],
  template: `
    <a class="link link-primary wrap-anywhere" [target]="target" [routerLink]="page()"> Show {{ key() }} details </a>
  `,
})
export class MinimalRowDetails {
  readonly data = input.required<LooseRow>();
  /** The table hands these two to all row details. */
  readonly bam = input<string>();
  readonly sampleId = input<string>();

  /** The desktop's window has no further tabs. */
  protected readonly target = inject(APP_RUNTIME_PLATFORM) === 'web' ? '_blank' : undefined;
  protected readonly key = computed(() => rowVariantText(this.data()));
  /** The variant page does not read an allele like "<DEL>", which comes with its end and begins behind its position. */
  protected readonly page = computed(() => {
    const { chr, pos, end, alt } = this.data();
    if (typeof end !== 'number' || !String(alt).startsWith('<')) return ['/variant', 'hg38', this.key()];
    const type = /DEL|DUP/.exec(String(alt))?.[0] ?? '';
    return ['/cnv', 'hg38', `${type} ${String(chr)}-${firstChangedBase(Number(pos), end)}-${end}`.trim()];
  });
}

/*
 * Converts typed DNA with the chosen tool and prepares the codon table of the chosen genetic code.
 * The text, the tool and the code are signals, but the result is not derived from them: `convert`
 * sets it, and choosing a tool or a code calls that method. Title, description and canonical link
 * follow the tool through an effect.
 */
import { Location } from '@angular/common';
import { Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { environment } from '../frame/boot/environment';
import { CopyService } from '../frame/browser/copy-service';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { InlineError } from '../frame/loading/inline-error';
import { Page } from '../frame/widgets/page';
import { Section } from '../frame/widgets/section';
import { codonTable, convertDna, type DnaConversion, type ToolMode, type TranslationMode } from './dna-conversion';
import { AMINO_ACID_CLASSES, DNA_TOOL_MODES, DNA_TOOLS } from './dna-tools';

const CODES: { mode: TranslationMode; name: string; fullName: string }[] = [
  { mode: 'classic', name: 'Classic Vertebrate', fullName: 'Classic Vertebrate' },
  { mode: 'mitochondrial', name: 'Mitochondrial', fullName: 'Vertebrate Mitochondrial' },
];

@Component({
  selector: 'app-page-dna-convert',
  imports: [InlineError, Page, Section],
  templateUrl: './page-dna-convert.component.html',
})
export class PageDnaConvertComponent {
  private readonly copyService = inject(CopyService);
  private readonly location = inject(Location);
  private readonly seo = inject(SeoTagsService);

  /** From the route's data. */
  readonly toolMode = input<ToolMode>();

  protected readonly tools = DNA_TOOL_MODES.map((mode) => ({ mode, name: DNA_TOOLS[mode].name }));
  protected readonly codes = CODES;
  protected readonly classes = AMINO_ACID_CLASSES;

  /**
   * Starts with the tool of the route and can then be set by hand; a new value of the input
   * replaces the choice made by hand.
   */
  protected readonly mode = linkedSignal(() => this.toolMode() ?? 'translate');
  protected readonly code = signal(CODES[0]);
  protected readonly text = signal('');
  protected readonly result = signal<DnaConversion>({ output: '', error: '' });
  protected readonly copied = signal(false);

  protected readonly tool = computed(() => DNA_TOOLS[this.mode()]);
  /**
   * The table follows the genetic code. `look` comes from the first class that lists the amino
   * acid, and is undefined if none does.
   */
  protected readonly codons = computed(() =>
    codonTable(this.code()?.mode ?? 'classic').map((entry) => ({
      ...entry,
      look: AMINO_ACID_CLASSES.find(({ members }) => members.includes(entry.aminoAcid))?.cell,
    })),
  );

  constructor() {
    // The effect depends on the tool, so it also runs when `chooseTool` changes the tool without a
    // navigation.
    effect(() => {
      const { pageTitle, description, path } = this.tool();
      this.seo.setTitle(pageTitle);
      this.seo.setDescription(description);
      this.seo.createLinkForCanonicalURL(environment.baseUrl + path);
    });
  }

  protected convert(): void {
    this.result.set(convertDna(this.text(), this.mode(), this.code()?.mode ?? 'classic'));
    // The mark belonged to the output that has just been replaced.
    this.copied.set(false);
  }

  protected chooseTool(mode: ToolMode): void {
    // The mode has to be set first, since both the new path and the conversion below read it.
    this.mode.set(mode);
    // A navigation would open another route, whose new component has no text.
    this.location.replaceState(this.tool().path, '', this.location.getState());
    this.convert();
  }

  protected chooseCode(code: (typeof CODES)[number]): void {
    // Set before converting, because `convert` reads the code from this signal.
    this.code.set(code);
    this.convert();
  }

  protected async copy(): Promise<void> {
    // A failed copy is logged and leaves here, so the mark is not set for text that never reached
    // the clipboard.
    if (!(await this.copyService.copyToClipboard(this.result().output)))
      return console.error('Fallback: Oops, unable to copy');
    this.copied.set(true);
    setTimeout(() => this.copied.set(false), 2000);
  }
}

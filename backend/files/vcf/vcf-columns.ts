// The table's columns, as the header declares them, each with the place in a line that its values come from.
import type { ColumnMeaning } from '#shared/column-meaning';
import type { BackendColumnType, ColumnSemantic } from '#shared/enumerations';
import { OTHER_SAMPLES_KEY, WRITTEN_CALLS_KEY, type ColumnConfigEntry } from '#shared/table-database';
import { plainTemplate } from '../../tables/column-templates.ts';
import { allEntriesKeyOf, withUniqueNames } from '../../tables/columns.ts';
import { knownColumns, PARTIAL_GENE, type KnownColumn } from '../../tables/known-columns.ts';
import { annotationFields } from './annotation-fields.ts';
import { factColumns, partColumns, type TranscriptCell } from './transcript-columns.ts';
import { declared, type Declaration, type RecordsHeader } from './vcf-header.ts';
import { ALT, CHROM, FILTER, formatSlot, ID, infoSlot, POS, QUAL, REF, type LineLayout } from './vcf-line.ts';

/** A family's samples all get columns. Of a cohort only the first does, and the others share a list. */
const MAX_SHOWN_SAMPLES = 8;
/** The hidden column for lists. Their part is the slot of the value. */
export const LISTS_KEY = 'lists';

export interface LineCell {
  from: 'line';
  read: 'verbatim' | 'text' | 'number' | 'flag' | 'genotype' | 'otherSamples' | 'writtenCalls';
  /** In the line's values. */
  slot: number;
  perAllele: boolean;
  /** An annotator's entries as the file writes them: more than all other values of a line together. */
  isLong?: boolean;
  /** The text can hold ClinVar's numbers in place of its words. */
  hasClinvarCodes?: boolean;
  /** ClinVar's class, or what belongs to it. The line may have it from another of its alleles. */
  ofClinvar?: 'class' | 'detail';
  /** ANNOVAR writes "\\x3b" for a semicolon, which parts two genes. */
  isEscaped?: boolean;
}

export type VcfColumn = ColumnConfigEntry & { cell: LineCell | TranscriptCell };

export function isLongText(column: VcfColumn): column is VcfColumn & { cell: LineCell } {
  return column.cell.from === 'line' && column.cell.isLong === true;
}

const INFO_ROLES = new Map<string, ColumnSemantic>([
  ['SVTYPE', 'SV_TYPE'],
  ['SVLEN', 'SV_LENGTH'],
  ['END', 'END'],
  ['CHR2', 'CHROMOSOME_2'],
  ['POS2', 'START_2'],
]);

const CLINVAR_DETAILS: (ColumnMeaning | undefined)[] = ['clinvar_review_status', 'clinvar_disease', 'clinvar_id'];

const FORMAT_ROLES = new Map<string, ColumnSemantic>([
  ['GT', 'GENOTYPE'],
  ['GQ', 'GENOTYPE_QUALITY'],
  ['DP', 'READ_DEPTH'],
  ['AD', 'ALLELE_DEPTH'],
  ['VAF', 'VARIANT_ALLELE_FREQUENCY'],
  ['AF', 'VARIANT_ALLELE_FREQUENCY'],
  ['VF', 'VARIANT_ALLELE_FREQUENCY'],
  ['FA', 'VARIANT_ALLELE_FREQUENCY'],
]);

function cell(read: LineCell['read'], slot: number, { perAllele = false } = {}): LineCell {
  return { from: 'line', read, slot, perAllele };
}

const WRITTEN_CALLS: VcfColumn = {
  name: WRITTEN_CALLS_KEY,
  label: 'Multi-allelic calls',
  type: 'STRING',
  multiValued: true,
  sortable: false,
  source: 'VCF FORMAT',
  vcfDescription: 'Of a line with several alternate alleles: those alleles, then the genotypes as the file writes them',
  cell: cell('writtenCalls', ALT),
};

function formatDeclarations(header: RecordsHeader): Declaration[] {
  const genotype = { kind: 'FORMAT', id: 'GT', values: { Description: 'Genotype' } };
  return [genotype, ...declared(header, 'FORMAT').filter(({ id }) => id !== 'GT')];
}

export function lineLayout(header: RecordsHeader): LineLayout {
  const sampleCount = header.samples.length;
  return {
    infoKeys: declared(header, 'INFO').map(({ id }) => id),
    formatKeys: formatDeclarations(header).map(({ id }) => id),
    sampleCount,
    shownSamples: sampleCount > MAX_SHOWN_SAMPLES ? 1 : sampleCount,
  };
}

export function vcfColumns(header: RecordsHeader, idsAreRsNumbers: boolean): VcfColumn[] {
  const fields = annotationFields(header);
  const infoKeys = declared(header, 'INFO');
  const known = knownColumns(infoKeys.map(nameOfContent));
  const info = infoKeys.map((declaration, index) => {
    const column = infoColumn(declaration, infoSlot(index), known[index]);
    // Decoded, an encoded separator could no longer be told from a real one.
    return fields.some(({ id }) => id === declaration.id)
      ? { ...column, cell: { ...cell('verbatim', infoSlot(index)), isLong: true } }
      : column;
  });
  const parts = partColumns(fields);
  // Of two keys that differ only in case the first keeps its name, and saved filters rely on which that is.
  const columns = [
    ...fixedColumns(idsAreRsNumbers),
    ...factColumns(fields),
    ...parts.filter(({ role }) => role),
    ...sampleColumns(header),
    ...(header.samples.length > 0 ? [WRITTEN_CALLS] : []),
    ...info,
    ...parts.filter(({ role }) => !role),
  ];
  return withUniqueNames(firstOfEachRole(columns)).map((column) =>
    column.cell.from === 'transcript' && column.cell.listsAll
      ? { ...column, allEntriesKey: allEntriesKeyOf(column.name) }
      : column,
  );
}

function fixedColumns(idsAreRsNumbers: boolean): VcfColumn[] {
  const columns: VcfColumn[] = [
    { name: 'chrom', label: 'Chromosome', role: 'CHROMOSOME', pinned: true, cell: cell('verbatim', CHROM) },
    {
      name: 'pos',
      label: 'Position',
      type: 'INTEGER',
      role: 'POSITION',
      template: 'POSITION',
      pinned: true,
      cell: cell('verbatim', POS),
    },
    {
      name: 'id',
      label: 'ID',
      role: idsAreRsNumbers ? 'DBSNP_ID' : 'RECORD_ID',
      meaning: 'known_variants',
      cell: cell('verbatim', ID),
    },
    { name: 'ref', label: 'Ref', role: 'REFERENCE_ALLELE', template: 'ALLELE', cell: cell('verbatim', REF) },
    {
      name: 'alt',
      label: 'Alt',
      role: 'ALTERNATE_ALLELE',
      template: 'ALLELE',
      cell: cell('verbatim', ALT, { perAllele: true }),
    },
    { name: 'qual', label: 'Quality', type: 'FLOAT', role: 'QUALITY', template: 'DECIMAL', cell: cell('number', QUAL) },
    { name: 'filter', label: 'Filter', role: 'FILTER', template: 'FILTER', cell: cell('verbatim', FILTER) },
  ];
  return columns.map((column) => ({ type: 'STRING', source: 'VCF', ...column }));
}

/** A single value, or one for each allele, has the header's type; every other list stays text. */
function declaredColumn({ id, values }: Declaration, slot: number) {
  // Mutect2 parts the alleles of AS_FilterStatus by "|", and the filters of one by commas.
  const isOfFilters = id === 'AS_FilterStatus';
  // Older headers declare SVLEN as a list of any length, though it has one length for each allele.
  const perAllele = (values['Number'] === 'A' && !isOfFilters) || (id === 'SVLEN' && values['Number'] === '.');
  const single = perAllele || values['Number'] === '1';
  const [type, read]: [BackendColumnType, LineCell['read']] =
    values['Type'] === 'Flag'
      ? ['BOOLEAN', 'flag']
      : single && values['Type'] === 'Integer'
        ? ['INTEGER', 'number']
        : single && values['Type'] === 'Float'
          ? ['FLOAT', 'number']
          : ['STRING', 'text'];
  const isEscaped = read === 'text' && values['Description']?.endsWith('annotation provided by ANNOVAR');
  return {
    type,
    template: plainTemplate(type),
    ...(type === 'INTEGER' && { template: 'COUNT', admitsFractions: true }),
    ...(perAllele && read === 'number' && { otherEntries: { key: LISTS_KEY, part: slot } }),
    ...(values['Type'] === 'String' && !single && { itemSeparators: isEscaped ? ',;' : isOfFilters ? ',|' : ',' }),
    ...(!single && (values['Number'] === 'R' || id === 'AD') && { beginsWithReference: true }),
    vcfDescription: values['Description'],
    cell: { ...cell(read, slot, { perAllele }), ...(isEscaped && { isEscaped }) },
  };
}

/** Illumina's older files have ClinVar's class under "clinvar", where others have its number. */
function nameOfContent({ id, values }: Declaration): string {
  return /^clinvar$/i.test(id) && /significance/i.test(values['Description'] ?? '') ? 'clinvar_sig' : id;
}

/** ANNOVAR writes its keys anew for each allele. */
function partOfClinvar({ isEscaped }: LineCell, { meaning }: KnownColumn): LineCell['ofClinvar'] {
  if (isEscaped) return undefined;
  return meaning === 'clinvar_significance' ? 'class' : CLINVAR_DETAILS.includes(meaning) ? 'detail' : undefined;
}

function infoColumn(declaration: Declaration, slot: number, known: KnownColumn = {}): VcfColumn {
  const { id } = declaration;
  const declaredAs = declaredColumn(declaration, slot);
  const column = { ...declaredAs, cell: { ...declaredAs.cell, ofClinvar: partOfClinvar(declaredAs.cell, known) } };
  const namesGene = known.meaning === 'gene_symbol' && !PARTIAL_GENE.test(id);
  const inWords: Partial<VcfColumn> = {
    type: 'STRING',
    template: 'TEXT',
    cell: { ...column.cell, read: 'text', hasClinvarCodes: true },
  };
  return {
    name: `info_${id}`,
    label: id,
    ...known,
    role: INFO_ROLES.get(id) ?? known.role ?? (namesGene ? 'GENE_SYMBOL' : undefined),
    source: 'VCF INFO',
    categoryOverride: 'INFO',
    ...column,
    ...(id === 'CLNSIG' ? inWords : {}),
  };
}

/** The first sample's keys leave its name out, so that a saved filter fits the next patient too. */
function sampleColumns(header: RecordsHeader): VcfColumn[] {
  const layout = lineLayout(header);
  const shown = header.samples.slice(0, layout.shownSamples).flatMap((sample, number) =>
    formatDeclarations(header).map((declaration, index): VcfColumn => {
      const { id } = declaration;
      const slot = formatSlot(layout, number, index);
      return {
        name: number === 0 ? `fmt_${id}` : `fmt_${id}_${sample}`,
        label: `${id} ${sample}`,
        role: number === 0 ? FORMAT_ROLES.get(id) : undefined,
        call: { sample, role: FORMAT_ROLES.get(id) },
        source: 'VCF FORMAT',
        categoryOverride: `Sample ${sample}`,
        ...declaredColumn(declaration, slot),
        ...(id === 'GT' && { template: 'GENOTYPE', cell: cell('genotype', slot) }),
      };
    }),
  );
  const others: VcfColumn = {
    name: OTHER_SAMPLES_KEY,
    label: 'Other samples',
    type: 'STRING',
    multiValued: true,
    sortable: false,
    source: 'VCF FORMAT',
    vcfDescription: 'The genotype of every further sample, as name=genotype',
    cell: cell('otherSamples', 0),
  };
  return layout.shownSamples < layout.sampleCount ? [...shown, others] : shown;
}

/** With a role on two columns, what is read would depend on the order that the user drags them into. */
function firstOfEachRole(columns: VcfColumn[]): VcfColumn[] {
  const holders = new Map(columns.toReversed().map((column) => [column.role, column]));
  return columns.map((column) => (holders.get(column.role) === column ? column : { ...column, role: undefined }));
}

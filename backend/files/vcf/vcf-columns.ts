// The table's columns, fixed by the header, each with the place in a line that its values come from.
import type { BackendColumnType, ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfig, ColumnConfigEntry } from '#shared/table-database';
import { plainTemplate } from '../../tables/column-templates.ts';
import { withUniqueNames } from '../../tables/columns.ts';
import { PART_ROLES, partKind, partNames } from './transcript-annotation.ts';
import { declared, type Declaration, type ParsedHeader } from './vcf-header.ts';
import { ALT, CHROM, FILTER, formatSlot, ID, infoSlot, POS, QUAL, REF, type LineLayout } from './vcf-line.ts';

/** A family's samples all get columns. Of a cohort only the first does, and the others share a list. */
const MAX_SHOWN_SAMPLES = 8;

export interface CellSource {
  read: 'verbatim' | 'text' | 'integer' | 'float' | 'largest' | 'flag' | 'list' | 'rs' | 'genotype' | 'otherSamples';
  /** In the line's values, or the number of a part when `annotation` is set. */
  slot: number;
  /** The slot of the annotation field that this is a part of; -1 for none. */
  annotation: number;
  perAllele: boolean;
}

export type VcfColumn = ColumnConfigEntry & { cell: CellSource };

const INFO_ROLES = new Map<string, ColumnSemantic>([
  ['SVTYPE', 'SV_TYPE'],
  ['SVLEN', 'SV_LENGTH'],
  ['END', 'END'],
]);

const FORMAT_ROLES = new Map<string, ColumnSemantic>([
  ['GT', 'GENOTYPE'],
  ['GQ', 'GENOTYPE_QUALITY'],
  ['DP', 'READ_DEPTH'],
  ['AD', 'ALLELE_DEPTH'],
  ['VAF', 'VARIANT_ALLELE_FREQUENCY'],
  ['AF', 'VARIANT_ALLELE_FREQUENCY'],
]);

/** What a geneticist reads first stands next to the variant. */
const LEADING_ROLES = PART_ROLES.slice(0, 8).map(([role]) => role);

function cell(read: CellSource['read'], slot: number, more: Partial<CellSource> = {}): CellSource {
  return { read, slot, annotation: more.annotation ?? -1, perAllele: more.perAllele ?? false };
}

function formatDeclarations(header: ParsedHeader): Declaration[] {
  const genotype = { kind: 'FORMAT', id: 'GT', values: { Description: 'Genotype' } };
  return [genotype, ...declared(header, 'FORMAT').filter(({ id }) => id !== 'GT')];
}

export function lineLayout(header: ParsedHeader): LineLayout {
  const sampleCount = header.samples.length;
  return {
    infoKeys: declared(header, 'INFO').map(({ id }) => id),
    formatKeys: formatDeclarations(header).map(({ id }) => id),
    sampleCount,
    shownSamples: sampleCount > MAX_SHOWN_SAMPLES ? 1 : sampleCount,
  };
}

export function vcfColumns(header: ParsedHeader, idsAreRsNumbers: boolean): VcfColumn[] {
  const info = declared(header, 'INFO');
  const parts = firstOfEachRole(info.flatMap((declaration, index) => partColumns(declaration, infoSlot(index))));
  const leading = LEADING_ROLES.flatMap((role) => parts.filter((column) => column.role === role));
  const columns = [
    ...fixedColumns(idsAreRsNumbers),
    ...leading,
    ...sampleColumns(header),
    ...info.map((declaration, index) => infoColumn(declaration, infoSlot(index))),
    ...parts.filter((column) => !leading.includes(column)),
  ];
  return withUniqueNames(firstOfEachRole(columns));
}

export function vcfColumnConfig(columns: VcfColumn[]): ColumnConfig {
  const basic = columns.filter(({ role, source }) => source === 'VCF' || (role && role !== 'GENE_ID'));
  const columnSettings = basic.map(({ name }, index) => ({ columnId: name, visible: true, sticky: index < 2 }));
  return {
    columns: columns.map((column) => {
      const { cell: _, ...entry } = column;
      return entry;
    }),
    viewPresets: [{ id: 'basic', name: 'Basic', order: 1, columnSettings }],
    identifierColumnIds: ['chrom', 'pos', 'ref', 'alt'],
  };
}

function fixedColumns(idsAreRsNumbers: boolean): VcfColumn[] {
  const columns: VcfColumn[] = [
    { name: 'chrom', label: 'Chromosome', role: 'CHROMOSOME', cell: cell('verbatim', CHROM) },
    {
      name: 'pos',
      label: 'Position',
      type: 'INTEGER',
      role: 'POSITION',
      template: 'POSITION',
      cell: cell('integer', POS),
    },
    { name: 'id', label: 'ID', role: idsAreRsNumbers ? 'DBSNP_ID' : 'RECORD_ID', cell: cell('verbatim', ID) },
    { name: 'ref', label: 'Ref', role: 'REFERENCE_ALLELE', template: 'ALLELE', cell: cell('verbatim', REF) },
    {
      name: 'alt',
      label: 'Alt',
      role: 'ALTERNATE_ALLELE',
      template: 'ALLELE',
      cell: cell('verbatim', ALT, { perAllele: true }),
    },
    { name: 'qual', label: 'Quality', type: 'FLOAT', role: 'QUALITY', template: 'DECIMAL', cell: cell('float', QUAL) },
    { name: 'filter', label: 'Filter', role: 'FILTER', template: 'FILTER', cell: cell('verbatim', FILTER) },
  ];
  return columns.map((column) => ({ type: 'STRING', source: 'VCF', ...column }));
}

/** A single value, or one for each allele, has the header's type; every other list stays text. */
function declaredColumn({ id, values }: Declaration, slot: number) {
  // Older headers declare SVLEN as a list of any length, though it has one length for each allele.
  const perAllele = values['Number'] === 'A' || (id === 'SVLEN' && values['Number'] === '.');
  const single = perAllele || values['Number'] === '1';
  const [type, read]: [BackendColumnType, CellSource['read']] =
    values['Type'] === 'Flag'
      ? ['BOOLEAN', 'flag']
      : single && values['Type'] === 'Integer'
        ? ['INTEGER', 'integer']
        : single && values['Type'] === 'Float'
          ? ['FLOAT', 'float']
          : ['STRING', 'text'];
  return {
    type,
    template: plainTemplate(type),
    vcfDescription: values['Description'],
    cell: cell(read, slot, { perAllele }),
  };
}

function infoColumn(declaration: Declaration, slot: number): VcfColumn {
  const { id } = declaration;
  return {
    name: `info_${id}`,
    label: id,
    role: INFO_ROLES.get(id),
    source: 'VCF INFO',
    categoryOverride: 'INFO',
    ...declaredColumn(declaration, slot),
    // Decoded, an encoded separator could no longer be told from a real one.
    ...(partNames(declaration).length > 0 && { cell: cell('verbatim', slot) }),
  };
}

/** The first sample's keys leave its name out, so that a saved filter fits the next patient too. */
function sampleColumns(header: ParsedHeader): VcfColumn[] {
  const layout = lineLayout(header);
  const shown = header.samples.slice(0, layout.shownSamples).flatMap((sample, number) =>
    formatDeclarations(header).map((declaration, index): VcfColumn => {
      const { id } = declaration;
      const slot = formatSlot(layout, number, index);
      const label = `${id} ${sample}`;
      return {
        name: number === 0 ? `fmt_${id}` : `fmt_${id}_${sample}`,
        label,
        // A family's names often differ only at their end, which a cut heading would hide.
        ...(label.length > 10 && { width: { value: Math.min(label.length + 3, 40), unit: 'CH' } }),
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
    name: 'other_samples',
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

const PART_COLUMNS = {
  text: { type: 'STRING', read: 'text' },
  list: { type: 'STRING', read: 'list', multiValued: true, width: { value: 180, unit: 'PX' } },
  integer: { type: 'INTEGER', read: 'integer', template: 'INTEGER' },
  score: { type: 'FLOAT', read: 'largest', template: 'DECIMAL' },
  frequency: { type: 'FREQUENCY', read: 'largest', template: 'FREQUENCY' },
} as const;

function partColumns(declaration: Declaration, annotation: number): VcfColumn[] {
  const { id } = declaration;
  const names = partNames(declaration);
  const roles = new Map(PART_ROLES.map(([role, known]) => [known.find((name) => names.includes(name)), role]));

  return names.flatMap((name, part) => {
    const { read, ...shape } = PART_COLUMNS[partKind(name)];
    const role = roles.get(name);
    const origin = {
      source: 'VCF INFO',
      categoryOverride: id,
      vcfDescription: `${name} of the allele's first transcript in ${id}`,
    };
    const column: VcfColumn = {
      name: `${id.toLowerCase()}_${name}`,
      label: name === 'AF' ? `AF (${id})` : name.replaceAll('_', ' '),
      role,
      ...origin,
      ...shape,
      ...(role === 'FUNCTIONAL_CLASS' && { type: 'ENUM', template: 'IMPACT' }),
      ...((role === 'HGVS_C' || role === 'HGVS_P') && { width: { value: 220, unit: 'PX' } }),
      cell: cell(read, part, { annotation }),
    };
    if (name !== 'Existing_variation') return column;
    const rsNumber = { name: `${id.toLowerCase()}_rs`, label: 'rs number', cell: cell('rs', part, { annotation }) };
    return [column, { ...origin, ...rsNumber, type: 'STRING', role: 'DBSNP_ID' }];
  });
}

/** With a role on two columns, what is read would depend on the order that the user drags them into. */
function firstOfEachRole(columns: VcfColumn[]): VcfColumn[] {
  const holders = new Map(columns.toReversed().map((column) => [column.role, column]));
  return columns.map((column) => (holders.get(column.role) === column ? column : { ...column, role: undefined }));
}

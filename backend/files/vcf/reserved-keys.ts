import type { Declaration } from './vcf-header.ts';

/** The keys that the VCF standard gives a type other than text, by their Number and Type. */
const RESERVED_KEYS = {
  INFO: {
    '1 Integer': 'AN DP END MQ0 NS CN',
    'A Integer': 'AC',
    '. Integer': 'SVLEN',
    '1 Float': 'BQ MQ',
    'A Float': 'AF',
    'A String': 'CIGAR',
    '0 Flag': 'DB H2 H3 SOMATIC VALIDATED 1000G IMPRECISE NOVEL',
  },
  FORMAT: { '1 Integer': 'DP GQ MQ PQ PS CN LEN', 'A Integer': 'EC', '1 Float': 'CNQ' },
};

/** ANN has a standard of its own, which fixes its parts. */
const ANN_FORMAT = `'Allele | Annotation | Annotation_Impact | Gene_Name | Gene_ID | Feature_Type | Feature_ID | Transcript_BioType | Rank | HGVS.c | HGVS.p'`;

/** Stands in for the header line that a key lacks. */
export function impliedDeclaration(kind: 'INFO' | 'FORMAT', id: string): Declaration {
  const [shape = '. String'] = Object.entries(RESERVED_KEYS[kind]).find(([, ids]) => ids.split(' ').includes(id)) ?? [];
  const [Number, Type] = shape.split(' ');
  const Description = `Not declared in the header${kind === 'INFO' && id === 'ANN' ? `: ${ANN_FORMAT}` : ''}`;
  return { kind, id, values: { Number, Type, Description } };
}

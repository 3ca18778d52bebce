// The names here are the placeholders of users' DOCX templates.

export type ReportTemplateVariant = Record<
  | 'variantDisplay'
  | 'sourceFile'
  | 'calls'
  | 'gene'
  | 'hgvsC'
  | 'hgvsP'
  | 'effects'
  | 'classification'
  | 'tier'
  | 'reportComment'
  | 'vaf'
  | 'af',
  string
>;

export interface ReportTemplateData {
  sampleName: string;
  samplePublicId: string;
  workspaceName: string;
  reportDate: string;
  reportText: string;
  diagnosis: string;
  phenotype: string;
  clinician: string;
  variants: ReportTemplateVariant[];
  /** The same list under a second name. */
  variantRows: ReportTemplateVariant[];
}

/*
 * Builds small DOCX files for tests and reads the text back out of rendered ones. A template goes
 * from paragraphs to a zip of three XML parts, then into the upload form, and a finished report
 * comes back as one string per paragraph.
 */
import PizZip from 'pizzip';

const OPEN_XML = 'http://schemas.openxmlformats.org';

/** The smallest DOCX that holds these paragraphs. */
export function docxTemplate(paragraphs: string[]): Uint8Array<ArrayBuffer> {
  // The text goes in as XML, so a caller has to escape `<` and `&` itself. One run per paragraph
  // keeps each placeholder in one piece, and `preserve` keeps spaces at the ends.
  const body = paragraphs.map((text) => `<w:p><w:r><w:t xml:space="preserve">${text}</w:t></w:r></w:p>`).join('');
  const zip = new PizZip();
  zip.file(
    '[Content_Types].xml',
    `<Types xmlns="${OPEN_XML}/package/2006/content-types">
      <Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
      <Override PartName="/word/document.xml"
        ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/>
    </Types>`,
  );
  zip.file(
    '_rels/.rels',
    `<Relationships xmlns="${OPEN_XML}/package/2006/relationships">
      <Relationship Id="rId1" Type="${OPEN_XML}/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/>
    </Relationships>`,
  );
  zip.file(
    'word/document.xml',
    `<w:document xmlns:w="${OPEN_XML}/wordprocessingml/2006/main"><w:body>${body}</w:body></w:document>`,
  );
  return new Uint8Array(zip.generate({ type: 'uint8array' }));
}

/** The form that adds a template to the managed files. */
export function templateUpload(bytes: Uint8Array<ArrayBuffer>, fileName: string): FormData {
  const form = new FormData();
  form.set('file', new File([bytes], fileName));
  form.set('fileType', 'DOCX_TEMPLATE');
  return form;
}

/** The text of each paragraph, with XML's escapes left in. */
export function docxParagraphs(bytes: Uint8Array): string[] {
  const document = new PizZip(bytes).file('word/document.xml')?.asText() ?? '';
  // Line breaks are turned into `\n` before the other tags are dropped, or they would be lost with
  // them.
  return (document.match(/<w:p>.*?<\/w:p>/gs) ?? []).map((paragraph) =>
    paragraph.replaceAll('<w:br/>', '\n').replace(/<[^>]+>/g, ''),
  );
}

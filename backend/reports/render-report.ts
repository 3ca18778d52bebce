import Docxtemplater from 'docxtemplater';
import PizZip from 'pizzip';
import { errorMessage } from '#shared/error-message';
import { isRecord } from '#shared/json';
import { HttpError } from '../http/http-error.ts';

/** Opens a DOCX whose text holds placeholders such as {sampleName} and loops such as {#variants}...{/variants}. */
export function openTemplate(bytes: Uint8Array, onUnknown?: (placeholder: string) => void): Docxtemplater {
  try {
    return new Docxtemplater(new PizZip(bytes), {
      paragraphLoop: true,
      linebreaks: true,
      stripInvalidXMLChars: true,
      errorLogging: false,
      // The library's own hook for missing values is not told of loops and conditions.
      parser: (tag) => ({
        get(scope: unknown, { num: depth, meta }) {
          if (tag === '.') return scope;
          // {@name} would put the user's text into the document as XML.
          const name = (meta.part.module === 'rawxml' ? '@' : '') + tag.trim();
          if (isRecord(scope) && Object.hasOwn(scope, name)) return scope[name];
          if (depth === 0) onUnknown?.(name);
          return undefined;
        },
      }),
      nullGetter: () => '',
    });
  } catch (error) {
    throw new HttpError(422, `This is not a usable DOCX template: ${explanation(error)}`);
  }
}

export function renderReport(template: Uint8Array, data: object): Uint8Array<ArrayBuffer> {
  const unknown = new Set<string>();
  const report = openTemplate(template, (placeholder) => unknown.add(`{${placeholder}}`));
  try {
    report.render(data);
  } catch (error) {
    throw new HttpError(422, `The template could not be filled: ${explanation(error)}`);
  }
  // A misspelt placeholder would leave a finding out of the report without anybody noticing.
  if (unknown.size > 0) {
    throw new HttpError(422, `The template asks for ${[...unknown].join(', ')}, which a report does not have.`);
  }
  return new Uint8Array(report.toBuffer());
}

/** The library gathers a template's faults, each with a sentence for its author. */
function explanation(error: unknown): string {
  const { errors, explanation: sentence } = isRecord(error) && isRecord(error['properties']) ? error['properties'] : {};
  if (Array.isArray(errors)) return errors.map(explanation).join('; ');
  return typeof sentence === 'string' ? sentence : errorMessage(error);
}

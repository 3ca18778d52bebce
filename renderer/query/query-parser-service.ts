import { Injectable } from '@angular/core';
import { formatValue, formatValues, parseFilterText, writeConditions, writeFilterText } from './filter-text';

/** The filter text language for screens. A syntax error is left to the caller, and so to the global handler. */
@Injectable({ providedIn: 'root' })
export class QueryParserService {
  readonly parseWhereQueryExtended = parseFilterText;
  readonly parseQueryString = parseFilterText;
  readonly toSqlExtended = writeFilterText;
  readonly toSql = writeConditions;
  readonly toSqlComplex = writeConditions;
  readonly toSqlSimple = writeConditions;
  readonly formatValue = formatValue;
  readonly formatValues = formatValues;
}

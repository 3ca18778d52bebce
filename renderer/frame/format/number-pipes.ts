/*
 * Lets templates format numbers that may come as text: they are read first, then handed to the
 * compact formatters.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { formatCompactDecimal, formatWithSuffix } from './compact-number';

type Numeric = number | string | null | undefined;

/**
 * `parseFloat` stops at the first character that fits no number, so "1,500" reads as 1; null gives
 * NaN.
 */
const readNumber = (value: Numeric) => Number.parseFloat(String(value));

@Pipe({ name: 'appNumberFormat' })
export class NumberFormatPipe implements PipeTransform {
  transform(value: Numeric): string {
    const number = readNumber(value);
    return Number.isNaN(number) ? String(value ?? '') : formatWithSuffix(number);
  }
}

@Pipe({ name: 'customDecimal' })
export class CustomDecimalPipe implements PipeTransform {
  /**
   * The formatter takes 0 digits as 3.
   */
  transform(value: Numeric, digits = 0): string {
    const number = readNumber(value);
    return Number.isNaN(number) ? '' : formatCompactDecimal(number, digits);
  }
}

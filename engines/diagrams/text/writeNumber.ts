/** A value as people write it: 0.1 and 0.2 make 0.3. */
export const writeNumber = (value: number): string => String(Number(value.toPrecision(12)))

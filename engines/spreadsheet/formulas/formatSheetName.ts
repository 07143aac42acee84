/** As formulas write it: most names stand in quotes, and a quote in them is doubled. */
export const formatSheetName = (name: string): string =>
  /^[\p{L}_][\p{L}\p{N}_]*$/u.test(name) && !MEANS_CELLS.test(name)
    ? name
    : `'${name.replaceAll("'", "''")}'`

/** Such as Q1, and R1C1 for whoever counts columns. */
const MEANS_CELLS = /^(?:[a-z]{1,3}\d+|r\d*(?:c\d*)?|c\d*)$/i

/** Of a name as formulas write it. */
export const readSheetName = (written: string): string =>
  written.startsWith("'") ? written.slice(1, -1).replaceAll("''", "'") : written

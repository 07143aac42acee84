/** Formulas name columns in brackets. Of those within a name, an apostrophe stands before each. */
export function namesTableColumn(formula: string, column: string): boolean {
  const name = column.replaceAll(/['[\]#@]/g, "'$&")
  // Some programs leave out the brackets behind a part of the table, as in [[#This Row],Total].
  return formula.includes(`[${name}]`) || formula.includes(`],${name}]`)
}

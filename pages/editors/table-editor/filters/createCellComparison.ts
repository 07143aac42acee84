const texts = new Intl.Collator(undefined, { numeric: true })

/** Orders the cells of a column: numbers by their value, then texts. */
export function createCellComparison(
  readNumber: (text: string) => number | undefined
): (a: string, b: string) => number {
  return (a, b) => {
    const [first, second] = [readNumber(a), readNumber(b)]
    const isText = Number(first === undefined) - Number(second === undefined)
    return isText || Math.sign((first ?? 0) - (second ?? 0)) || texts.compare(a, b)
  }
}

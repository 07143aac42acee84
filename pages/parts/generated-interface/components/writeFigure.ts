/** As many digits as only a division has. */
const longNumber = /\d+\.\d{12,}/g

/** A figure in large letters: €17.14 in place of €17.142857142857142. */
export const writeFigure = (value: string | number): string =>
  String(value).replaceAll(longNumber, (number) => {
    const size = Number(number)
    const fractionDigits = size < 1 && size > 0 ? 2 - Math.floor(Math.log10(size)) : 2
    return size.toFixed(Math.min(fractionDigits, 20))
  })

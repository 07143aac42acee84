/** The numbers from 0 up to a length, in an order drawn by `random`. */
export function shuffledRange(length: number, random: () => number): number[] {
  const numbers = Array.from({ length }, (_, index) => index)
  for (let index = length - 1; index > 0; index--) {
    const drawn = Math.floor(random() * (index + 1))
    ;[numbers[index], numbers[drawn]] = [numbers[drawn]!, numbers[index]!]
  }
  return numbers
}

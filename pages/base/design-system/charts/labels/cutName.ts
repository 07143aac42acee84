/** A name that is no wider than there is room: a longer one ends in "…". */
export function cutName(name: string, room: number, measure: (text: string) => number): string {
  if (measure(name) <= room) return name
  const letters = Array.from(name)
  let [fitting, beyond] = [0, letters.length]
  while (beyond - fitting > 1) {
    const middle = (fitting + beyond) >> 1
    if (measure(`${letters.slice(0, middle).join("")}…`) <= room) fitting = middle
    else beyond = middle
  }
  return `${letters.slice(0, fitting).join("").trimEnd()}…`
}

import { cutName } from "./cutName.ts"

/** In as much room a name can be told from others. */
export const LEAST_WRAPPED_WIDTH = 44

/** A name in at most two lines that are no wider than there is room. What is longer ends in "…". */
export function wrapName(
  name: string,
  room: number,
  measure: (text: string) => number
): readonly string[] {
  if (measure(name) <= room) return [name]
  const words = name.split(/\s+/)
  const fits = (count: number): boolean => measure(words.slice(0, count).join(" ")) <= room
  let count = 1
  while (count < words.length && fits(count + 1)) count++
  const first = cutName(words.slice(0, count).join(" "), room, measure)
  const rest = words.slice(count).join(" ")
  return rest ? [first, cutName(rest, room, measure)] : [first]
}

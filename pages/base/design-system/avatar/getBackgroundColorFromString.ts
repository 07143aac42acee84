/** Several colours stand here more than once: the order decides who gets which. */
const backgrounds = [
  "bg-basic-yellow-accent",
  "bg-basic-orange-accent",
  "bg-basic-green-accent",
  "bg-basic-red-accent",
  "bg-basic-lavender-accent",
  "bg-basic-pink-accent",
  "bg-basic-green-accent",
  "bg-basic-green-accent",
  "bg-basic-yellow-accent",
  "bg-basic-blue-accent",
  "bg-basic-blue-accent",
  "bg-basic-blue-accent",
  "bg-basic-blue-accent",
  "bg-basic-lavender-accent"
] as const

/** The background for what has a name, always the same one for the same name. */
export function getBackgroundColorFromString(text: string): string {
  let sum = 0
  for (const character of text) sum += character.charCodeAt(0)
  return backgrounds[sum % backgrounds.length]!
}

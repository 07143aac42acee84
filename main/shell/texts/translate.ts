import messages from "#shared/shell/en.json" with { type: "json" }

type Paths<Tree> = {
  [Key in keyof Tree & string]: Tree[Key] extends string ? Key : `${Key}.${Paths<Tree[Key]>}`
}[keyof Tree & string]

/** A text's place in the main process's catalogue, such as "windowRecovery.title". */
export type MessageKey = Paths<typeof messages>

/** The text for a person, with `{name}` replaced by the value of that name. */
export function translate(key: MessageKey, values: Readonly<Record<string, string>> = {}): string {
  const text = key
    .split(".")
    .reduce<unknown>((tree, part) => (tree as Record<string, unknown>)[part], messages)
  return String(text).replaceAll(/\{(\w+)\}/g, (place, name: string) => values[name] ?? place)
}

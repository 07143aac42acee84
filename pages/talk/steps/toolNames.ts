/** A tool's name as people read it: "slack_post_message" of the connector "slack" is "Post message". */
export function getToolCallDisplayName(toolName: string, integrationName?: string): string {
  const prefix = integrationName?.toLowerCase()
  const isPrefixed =
    prefix !== undefined &&
    toolName.toLowerCase().startsWith(prefix) &&
    /^[_.:/-]./.test(toolName.slice(prefix.length))
  const name = isPrefixed ? toolName.slice(prefix.length + 1) : toolName
  const words = name
    .replaceAll(/([a-z\d])([A-Z])/g, "$1 $2")
    .replaceAll(/[_.:/-]+/g, " ")
    .trim()
    .toLowerCase()
  return words ? sentenceCase(words, "en") : toolName
}

export function sentenceCase(text: string, locale: string): string {
  const [first = ""] = text
  return first.toLocaleUpperCase(locale) + text.slice(first.length)
}

/** A connector's name in a language; English stands in for others, and its own name for all. */
export function getIntegrationDisplayName({
  displayName,
  integrationName,
  locale
}: {
  readonly displayName?: Readonly<Record<string, string>> | string | undefined
  readonly integrationName: string
  readonly locale: string
}): string {
  if (typeof displayName === "string") return displayName || integrationName
  return displayName?.[locale] || displayName?.["en"] || integrationName
}

/** The text under which a variant keeps the option for `value`: no value selects the option "false". */
export function toOptionKey(value: unknown): string {
  if (value === undefined || value === null || value === "") return "false"
  return typeof value === "string" ? value : `${value as number | boolean}`
}

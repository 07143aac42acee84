/** The values of fields and variables. The package notes beside a field's value which component it has. */
export function unwrapFieldValues(
  state: Readonly<Record<string, unknown>>
): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(state).map(([name, value]) => [name, isWrapped(value) ? value.value : value])
  )
}

const isWrapped = (value: unknown): value is { readonly value: unknown } =>
  typeof value === "object" && value !== null && "value" in value && "componentType" in value

/** By name. A variable without a value is not there, or is to go. */
export type Environment = Readonly<Record<string, string | undefined>>

/**
 * Names are the same whatever their case, and the newer form stays. Only those that one side has beside
 * each other are two: curl reads `http_proxy` and never `HTTP_PROXY`.
 */
export function mergeProcessEnv(base: Environment, overrides: Environment): Environment {
  const merged: Record<string, string | undefined> = { ...base }
  const formsByName = Map.groupBy(Object.keys(base), (form) => form.toLowerCase())
  for (const [name, value] of Object.entries(overrides)) {
    const forms = formsByName.get(name.toLowerCase()) ?? []
    const isReplaced = value === undefined || !forms.includes(name)
    for (const form of isReplaced ? forms : []) {
      if (overrides[form] === undefined) delete merged[form]
    }
    if (value === undefined) delete merged[name]
    else merged[name] = value
  }
  return merged
}

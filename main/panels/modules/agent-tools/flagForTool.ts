/** By module: the flag that its tools need, but for some. */
export type ToolFlagRules = Readonly<
  Record<string, string | { readonly flag: string; readonly exemptTools?: readonly string[] }>
>

/** The flag that an organization needs for a tool, whose name is module, dot, tool. */
export function flagForTool(name: string, rules: ToolFlagRules): string | null {
  const dot = name.indexOf(".")
  const moduleId = name.slice(0, dot)
  const rule = dot > 0 && Object.hasOwn(rules, moduleId) ? rules[moduleId] : undefined
  if (rule === undefined) return null
  if (typeof rule === "string") return rule
  return rule.exemptTools?.includes(name.slice(dot + 1)) ? null : rule.flag
}

import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { toOptionKey } from "./optionKey.ts"

/** How a call of a recipe relates to the call with no props at all, whose result is ready. */
export const DYNAMIC = 0
/** Exactly the result of the defaults. */
export const STATIC = 1
/** The result of the defaults, with the caller's own class joined on. */
export const STATIC_WITH_OVERRIDE = 2

export type PropsClass = typeof DYNAMIC | typeof STATIC | typeof STATIC_WITH_OVERRIDE

/**
 * Runs on every render of every component, so it is one pass without any new object.
 * `getConditions` names the props that a recipe's compound rules test without being variants; it is
 * asked only when a prop is neither a variant nor a class.
 */
export function classifyProps(
  props: Readonly<Record<string, unknown>>,
  variants: Readonly<Record<string, unknown>>,
  defaultVariants: Readonly<Record<string, unknown>>,
  getConditions: () => Readonly<Record<string, unknown>>
): PropsClass {
  let result: PropsClass = STATIC
  for (const key in props) {
    const value = props[key]
    if (key === "class" || key === "className") {
      if (value !== undefined && value !== null && value !== "") result = STATIC_WITH_OVERRIDE
    } else if (value === undefined) {
      continue
    } else if (!Object.hasOwn(variants, key)) {
      if (getOwn(getConditions(), key)) return DYNAMIC
    } else if (!selectsDefault(value, getOwn(defaultVariants, key))) {
      return DYNAMIC
    }
  }
  return result
}

function selectsDefault(value: unknown, fallback: unknown): boolean {
  if (value === fallback) return true
  if (value === null || typeof value === "object") return false
  const type = typeof value
  // Two texts or two booleans that differ select different options. The empty text is the
  // exception: it stands for "false", which an absent default stands for too.
  if (type === typeof fallback && (type === "string" || type === "boolean")) {
    if (value !== "" && fallback !== "") return false
  }
  return toOptionKey(value) === toOptionKey(fallback)
}

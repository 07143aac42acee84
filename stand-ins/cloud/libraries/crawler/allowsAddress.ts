/*
 * Decides by a crawler's rules whether an address comes in, taking each operator apart into a
 * prefix that gives the direction and a rest that names the comparison.
 */
import type { UrlFilterRule } from "#shared/service/libraryCrawler.ts"

const verbs: Readonly<Record<string, (address: string, value: string) => boolean>> = {
  contains: (address, value) => address.includes(value),
  starts_with: (address, value) => address.startsWith(value),
  ends_with: (address, value) => address.endsWith(value),
  equals: (address, value) => address === value
}

/** What a rule leaves out stays out. Where any rule lets something in, nothing else comes in. */
export function allowsAddress(address: string, rules: readonly UrlFilterRule[]): boolean {
  // "exclude_ends_with" becomes "ends_with" here, the key of its comparison.
  const hits = ({ operator, value }: UrlFilterRule): boolean =>
    verbs[operator.replace(/^(?:in|ex)clude_/, "")]!(address, value)
  // Without any including rule, whatever isn't excluded comes in.
  const including = rules.filter(({ operator }) => operator.startsWith("include_"))
  const excluding = rules.filter(({ operator }) => operator.startsWith("exclude_"))
  return !excluding.some(hits) && (including.length === 0 || including.some(hits))
}

import { useParams } from "@tanstack/react-router"

/** A parameter of the current address without which its page cannot be shown. */
export function useRequiredRouteStringParam(name: string): string {
  const params: Readonly<Record<string, unknown>> = useParams({ strict: false })
  const value = params[name]
  if (typeof value !== "string" || !value) {
    throw new Error(`Invariant violation: route param "${name}" must be a non-empty string.`)
  }
  return value
}

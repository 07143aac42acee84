/*
 * Runs the gate of one surface and turns its answer into what the router needs: open and not-found
 * pass through, a redirect brings its own address, and home is resolved to one first. The gate and
 * the home resolver share a single migration lookup.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { keepContextRestoreNotification } from "./contextRestoreNotification.ts"
import { resolveHomeHref } from "./resolveHomeHref.ts"
import { surfaceGates, type GateInput } from "./surfaceGates.ts"

export type SurfaceGateResult =
  | { readonly type: "open" }
  | { readonly type: "not-found" }
  | { readonly type: "redirect"; readonly href: string }

/** What the router does with an address of a surface. */
export async function resolveSurfaceGate(
  surface: ProductSurface,
  input: GateInput
): Promise<SurfaceGateResult> {
  const { access, location } = input
  let migrated: Promise<boolean | null> | undefined
  // The promise is kept, not its value, so a lookup that answers null is not repeated and
  // overlapping calls share one request.
  const isChatWorkMigrated = () => (migrated ??= input.isChatWorkMigrated())

  const answer = await surfaceGates[surface]({ ...input, isChatWorkMigrated })
  if (answer.type === "open" || answer.type === "not-found") return answer
  const href =
    answer.type === "redirect"
      ? answer.href
      : await resolveHomeHref({
          ...access,
          isChatWorkMigrated,
          searchParams: answer.searchParams ?? {}
        })
  // Home itself can be closed, to somebody who may use nothing.
  if (href.split("?")[0] === location.pathname) return { type: "not-found" }
  return { type: "redirect", href: keepContextRestoreNotification(href, location.search) }
}

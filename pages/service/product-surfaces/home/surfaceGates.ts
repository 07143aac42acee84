import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type { Access } from "../../account/index.ts"
import { readSurfaceInputs } from "../access/readSurfaceInputs.ts"
import { getProductSurfaceStatus } from "../access/surfaceFlags.ts"
import { withQuery, type ProductRouteSearchParams } from "../switching/productRouteSearchParams.ts"
import {
  getProductSurfaceRoute,
  isBotsVisitedRoute,
  isSharedRoute
} from "../switching/surfacePaths.ts"
import type { IsChatWorkMigrated } from "./resolveHomeHref.ts"

export interface GateInput {
  readonly access: Access
  readonly isChatWorkMigrated: IsChatWorkMigrated
  /** `search` is text, with or without its question mark. */
  readonly location: { readonly pathname: string; readonly search: string }
}

type GateAnswer =
  | { readonly type: "open" }
  | { readonly type: "not-found" }
  | { readonly type: "home"; readonly searchParams?: ProductRouteSearchParams }
  | { readonly type: "redirect"; readonly href: string }

type SurfaceGate = (input: GateInput) => Promise<GateAnswer>

/** Whether a surface lets somebody in, and where else to go. */
export const surfaceGates: Readonly<Record<ProductSurface, SurfaceGate>> = {
  async chat(input) {
    const { pathname, search } = input.location
    if (isSharedRoute(pathname)) return { type: "open" }
    return (await input.isChatWorkMigrated())
      ? { type: "redirect", href: withQuery(toWorkPath(pathname), search) }
      : answerFor("chat", input)
  },
  work: (input) => answerFor("work", input),
  async code(input) {
    // Whoever has bots and writes no programs is asked things there, too.
    const isOfBots = isBotsVisitedRoute(input.location.pathname)
    const answer = isOfBots ? await answerFor("bots", input) : null
    return answer?.type === "open" ? answer : answerFor("code", input)
  },
  bots: (input) => answerFor("bots", input)
}

/** Who asks for the first page of a closed surface still comes home, with what the link carries. */
async function answerFor(surface: ProductSurface, input: GateInput): Promise<GateAnswer> {
  const { access, isChatWorkMigrated, location } = input
  const inputs = readSurfaceInputs(access, await isChatWorkMigrated())
  if (getProductSurfaceStatus(inputs)[surface] !== "unavailable") return { type: "open" }
  return location.pathname === getProductSurfaceRoute(surface)
    ? { type: "home", searchParams: new URLSearchParams(location.search) }
    : { type: "not-found" }
}

/** Where a chat is found that has been merged into work. */
const toWorkPath = (pathname: string): string =>
  pathname === "/incognito" ? "/work/temporary-chat" : pathname.replace(/^\/chat/, "/work")

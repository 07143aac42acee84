/*
 * Turns each routing question into one message, even when something throws: a refusal becomes
 * "rejected" under the question's id, any other error "failed" without an id. Loading starts with
 * the import of this module, and all questions wait for the same promise.
 */
import { AvoidLib } from "libavoid-js"
import { checkFinite, RouteRefusal } from "./checkFinite.ts"
import { routeEdges } from "./routeEdges.ts"
import type { RouterMessage, RouterQuestion } from "./RouteRequest.ts"

/** Begins before there is a question. */
export const loading = AvoidLib.load().then(() => AvoidLib.getInstance())

export async function answerQuestion({ id, request }: RouterQuestion): Promise<RouterMessage> {
  try {
    const avoid = await loading
    // Has to come before routing, so that a bad number is refused before the library gets it.
    checkFinite(request)
    return { kind: "routed", id, response: routeEdges(avoid, request) }
  } catch (error) {
    if (error instanceof RouteRefusal) return { kind: "rejected", id, message: error.message }
    return failureOf(error)
  }
}

export const failureOf = (error: unknown): RouterMessage => ({
  kind: "failed",
  message: error instanceof Error ? error.message : "The diagram router failed."
})

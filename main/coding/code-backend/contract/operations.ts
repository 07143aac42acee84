import type { z } from "zod"
import type { ServiceRoute } from "#shared/service/route.ts"

/** What reaches the one who answers a route: the page's input, checked. */
export type InputOf<Route extends ServiceRoute> = z.output<Route["input"]>
/** What answers a route; of a subscription, each event. */
export type AnswerOf<Route extends ServiceRoute> = z.input<Route["output"]>

export type Operation<Route> = Route extends ServiceRoute
  ? (input: InputOf<Route>) => Promise<AnswerOf<Route>>
  : never

/** Some routes of a group as functions. */
export type Operations<Group, Name extends keyof Group> = {
  readonly [Key in Name]: Operation<Group[Key]>
}

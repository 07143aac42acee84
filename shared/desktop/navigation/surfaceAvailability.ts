import { Schema } from "effect"

/** Which surfaces the user may enter. */
export const SurfaceAvailability = Schema.Struct({
  chat: Schema.Boolean,
  code: Schema.Boolean,
  work: Schema.Boolean
})
export type SurfaceAvailability = typeof SurfaceAvailability.Type

/** Until the page knows it of its user. */
export const defaultSurfaceAvailability: SurfaceAvailability = {
  chat: false,
  code: true,
  work: true
}

/*
 * Tells whether an unknown value has finite x and y; NaN and Infinity fail.
 */
import { Schema } from "effect"
import type { Point } from "#desktop-shell"

export const isPoint: (value: unknown) => value is Point = Schema.is(
  Schema.Struct({ x: Schema.Finite, y: Schema.Finite })
)

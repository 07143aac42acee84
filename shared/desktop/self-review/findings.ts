import { Schema } from "effect"

/** What a way of working stands on, from the base up: a fault below makes those above it worse. */
export const findingLayers = ["codebase", "tooling", "context", "interaction"] as const
export type FindingLayer = (typeof findingLayers)[number]

/** The gravest first. */
export const findingSeverities = ["high", "medium", "low"] as const

/** How a finding is mended: the surest first, and last what people have to remember. */
export const fixKinds = ["check", "script", "setting", "instruction", "habit"] as const

export const findingFeedbacks = ["helpful", "not_helpful"] as const

const FindingProject = Schema.Struct({ id: Schema.String, name: Schema.String })

const FindingEvidence = Schema.Struct({
  quote: Schema.String,
  /** Null when it is not known where it was said. */
  session: Schema.NullOr(
    Schema.Struct({
      id: Schema.String,
      title: Schema.NullOr(Schema.String),
      project: FindingProject
    })
  )
})
export type FindingEvidence = typeof FindingEvidence.Type

const FindingFix = Schema.Struct({
  kind: Schema.Literals(fixKinds),
  summary: Schema.NullOr(Schema.String),
  steps: Schema.Array(Schema.String),
  doneWhen: Schema.String
})

/** Something that slows a user's work with agents, as a self-review has seen it. */
export const SporleFinding = Schema.Struct({
  /** Unique in its run. The next run keeps it for what still holds. */
  id: Schema.String,
  title: Schema.NullOr(Schema.String),
  layer: Schema.Literals(findingLayers),
  severity: Schema.Literals(findingSeverities),
  summary: Schema.NullOr(Schema.String),
  details: Schema.String,
  evidence: Schema.Array(FindingEvidence),
  /** In how many sessions it was seen. */
  sessionCount: Schema.Int,
  /** Null when it concerns several, or none. */
  project: Schema.NullOr(FindingProject),
  fix: FindingFix,
  feedback: Schema.optionalKey(Schema.Literals(findingFeedbacks))
})
export type SporleFinding = typeof SporleFinding.Type

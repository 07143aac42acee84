import type { KivetLook } from "../../../../bots/faces/index.ts"

/** A job that people have for somebody. What is said of it stands in the catalogue, under its id. */
interface TemplateShape {
  /** The blanks of its sentence besides the name. */
  readonly fields: readonly string[]
  readonly look: KivetLook
}

const look = (
  way: KivetLook["way"],
  coat: KivetLook["coat"],
  accessory: KivetLook["accessory"] = "none"
): KivetLook => ({ way, coat, accessory, ears: "round" })

/** In the order of the deck: first what nearly everybody needs. */
export const TEMPLATE_SHAPES = {
  mail: { fields: ["when", "matters"], look: look("blue", "hood", "scarf") },
  day: { fields: ["when", "contents"], look: look("yellow", "belly") },
  meetings: { fields: ["when", "contents"], look: look("purple", "boots", "bow") },
  promises: { fields: ["where", "after"], look: look("orange", "spots") },
  market: { fields: ["topic", "report", "when"], look: look("green", "stripes", "scarf") },
  customers: { fields: ["where", "tone"], look: look("red", "round") },
  invoices: { fields: ["where", "when"], look: look("grey", "belly", "bow") },
  review: { fields: ["repository", "matters"], look: look("teal", "hood") },
  repairs: { fields: ["repository", "when"], look: look("orange", "boots") },
  applicants: { fields: ["job", "criteria"], look: look("purple", "solid", "scarf") },
  newsletter: { fields: ["what", "sources", "when"], look: look("red", "tuft", "bow") },
  research: { fields: ["subject", "contents"], look: look("green", "hood") },
  team: { fields: ["people", "when"], look: look("yellow", "round", "scarf") },
  travel: { fields: ["wishes"], look: look("blue", "stripes") }
} as const satisfies Readonly<Record<string, TemplateShape>>

export type TemplateId = keyof typeof TEMPLATE_SHAPES
export const TEMPLATE_IDS = Object.keys(TEMPLATE_SHAPES) as readonly TemplateId[]
export const TEMPLATE_COUNT = TEMPLATE_IDS.length

export interface TemplateField {
  readonly id: string
  readonly label: string
  /** What stands there to begin with. Empty where only the person knows. */
  readonly value: string
  readonly placeholder: string
}

export interface ChonkTemplate {
  readonly id: TemplateId
  readonly title: string
  /** The line below its name. */
  readonly role: string
  readonly name: string
  /** With blanks: `{name}`, and the ids of its fields. */
  readonly sentence: string
  readonly fields: readonly TemplateField[]
  readonly look: KivetLook
}

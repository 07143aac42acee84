/*
 * Sample data for a schema form: two schemas, and one answer that fits the first. The first schema
 * gives getFieldSpec a case for each of its widgets, next to a nested object with a required field
 * of its own. The second has a oneOf whose alternatives ask for different properties. Since
 * neither of them is a const, getOptions makes no choice of it.
 */
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"

/** What a workflow asks that plans an open day: a field of every kind. */
export const openDay: JsonSchema = {
  type: "object",
  required: ["name", "day", "guests", "size", "contact"],
  properties: {
    name: { type: "string", minLength: 3, examples: ["Open day in May"] },
    notes: { type: "string", description: "What should visitors know before they come?" },
    day: { type: "string", format: "date" },
    doors_open: { type: "string", format: "date-time" },
    guests: { type: "integer", minimum: 1, maximum: 80, description: "At most 80 at a time." },
    size: {
      title: "Size of the groups",
      oneOf: [
        { const: "s", title: "Small, up to 6" },
        { const: "l", title: "Large, up to 20" }
      ]
    },
    rooms: {
      type: "array",
      items: { enum: ["Milking parlour", "Dairy", "Ripening room"] },
      minItems: 1
    },
    helpers: { type: "array", items: { type: "string" } },
    withLunch: { type: "boolean", description: "Bread, cheese and a glass of whey." },
    programme: {
      type: "object",
      properties: { file: { type: "string" }, metadata: { type: "object" } }
    },
    contact: {
      type: "object",
      required: ["email"],
      properties: {
        email: { type: "string", format: "email" },
        phone: {
          type: "string",
          pattern: "^[0-9 +]+$",
          errorMessage: "Write the number with digits only, such as +41 81 255 12 00."
        }
      }
    }
  }
}

/**
 * Holds values as the schema means them, not what the widgets hold: toEntry turns size "s" into
 * place "0" and the two rooms into "1" and "2". Programme and the phone are left out, which the
 * schema allows, as neither is required.
 */
export const openDayAnswer = {
  name: "Open day in May",
  notes: "Bring shoes that may get wet.\nChildren are welcome.",
  day: "2026-05-16",
  doors_open: "2026-05-16T08:30:00.000Z",
  guests: 60,
  size: "s",
  rooms: ["Dairy", "Ripening room"],
  helpers: ["Ines", "Idris"],
  withLunch: true,
  contact: { email: "office@dairy.example" }
}

/** Says more than fields can. */
export const delivery: JsonSchema = {
  type: "object",
  properties: { cheese: { type: "string" } },
  oneOf: [
    { properties: { address: { type: "string", minLength: 5 } }, required: ["address"] },
    { properties: { shop: { type: "integer" } }, required: ["shop"] }
  ]
}

/*
 * Covers the way from a module's schema to its settings form, the sections and search words made
 * of it, and the reading and writing of stored values. The cases run on plain data without drawing
 * anything. Most of them share one schema with a choice and a named group, which brings defaults,
 * nesting and references into play.
 */
import { Effect, Schema } from "effect"
import { RpcGroup } from "effect/rpc"
import { describe, expect, it } from "vitest"
import { decodeOskaModuleSettings, defineOskaModule } from "#shared/desktop/modules/index.ts"
import type { ModuleRenderer } from "../modules/ModuleRenderer.ts"
import { moduleSettingsForm, moduleSettingsSections } from "./moduleSettingsForm.ts"
import { fieldsOf, selectOptionsFromUnion } from "./settingFields.ts"
import { withValue } from "./withValue.ts"

/**
 * A module with nothing to set or do; `more` is spread last, so a test adds just the part it is
 * about.
 */
const aModule = (more: object) =>
  defineOskaModule({
    id: "notes",
    scopes: [],
    rpc: RpcGroup.make(),
    panels: {},
    commands: {},
    ...more
  })

/**
 * `Look` has an identifier, which makes it a definition of its own in the JSON Schema, so the form
 * has to resolve a reference to reach `lines`. The defaults belong to `mode` and to `look` as a
 * whole, not to `lines`.
 */
const settings = Schema.Struct({
  mode: Schema.Literals(["plain", "rich"]).pipe(
    Schema.withDecodingDefaultKey(Effect.succeed("plain" as const))
  ),
  look: Schema.Struct({
    lines: Schema.Int.check(Schema.isBetween({ minimum: 1, maximum: 9 })).annotate({
      title: "lines"
    })
  })
    .annotate({ identifier: "Look" })
    .pipe(Schema.withDecodingDefaultKey(Effect.succeed({ lines: 3 })))
}).annotate({ title: "title" })

// A default for the key makes `mode` optional, while `lines` has none and is required within its
// group.
it("makes a form of a module's schema", () => {
  expect(moduleSettingsForm(aModule({ settings }))).toMatchObject({
    title: "title",
    fields: [
      {
        key: "mode",
        optional: true,
        control: {
          type: "select",
          options: [
            { value: "plain", title: null },
            { value: "rich", title: null }
          ]
        }
      },
      {
        key: "look",
        control: {
          type: "group",
          fields: [
            {
              key: "lines",
              title: "lines",
              optional: false,
              control: { type: "number", isWhole: true, min: 1, max: 9 }
            }
          ]
        }
      }
    ]
  })
})

// `a` is a schema but no record, so it is skipped. `required` is no list here, which leaves `b`
// optional.
it("leaves out what is no property", () => {
  expect(fieldsOf({ properties: { a: true, b: { type: "string" } }, required: "b" })).toEqual([
    { key: "b", title: null, description: null, optional: true, control: { type: "text" } }
  ])
  expect(fieldsOf({ properties: [] })).toEqual([])
})

// One unfit branch rejects the whole union; a select with the remaining choices would hide a value
// that is allowed.
it.each([
  ["nothing", [], null],
  ["a branch with two texts", [{ const: "a" }, { enum: ["b", "c"] }], null],
  ["a branch that is no text", [{ const: "a" }, { const: 1 }], null],
  [
    "named texts",
    [{ const: "a", title: "A" }, { enum: ["b"] }],
    [
      { value: "a", title: "A" },
      { value: "b", title: null }
    ]
  ]
])("makes choices of a union: %s", (_, branches, options) => {
  expect(selectOptionsFromUnion(branches)).toEqual(options)
})

describe("a section", () => {
  it.each([
    ["is missing for a module with nothing to set", {}, []],
    ["has the module's name without a title", { settingActions: { clear: {} } }, ["notes"]],
    ["has its title in the user's language", { settings }, ["Notes of the day"]]
  ])("%s", (_, module, titles) => {
    const renderer = { module: aModule(module), panels: {} } as unknown as ModuleRenderer
    // The translator answers every key with the same text, so the title "notes" shows that the
    // module's id is used without being translated.
    const sections = moduleSettingsSections([renderer], () => () => "Notes of the day")
    expect(sections.map(({ title }) => title)).toEqual(titles)
  })
})

// `mode` has no title and adds nothing, and the group `look` adds only what is inside of it.
// Fields come before actions.
it("names all that can be set and done, also inside of groups, for the search", () => {
  const settingActions = { clear: { title: "clear", description: "cookies" } }
  const renderer = { module: aModule({ settings, settingActions }) } as unknown as ModuleRenderer
  const [section] = moduleSettingsSections([renderer], () => (key) => key)
  expect(section?.keywords).toEqual(["lines", "clear", "cookies"])
})

// 99 is above the maximum of 9, so `look` falls back as a whole to its default, with 3 lines.
// `mode` fits and is kept, and the unknown `other` is dropped.
it("reads what is stored, and the schema's own value for what does not fit", () => {
  const module = aModule({ settings })
  const stored = { mode: "rich", look: { lines: 99 }, other: 1 }
  expect(decodeOskaModuleSettings(module, stored)).toEqual({ mode: "rich", look: { lines: 3 } })
})

it.each([
  ["inside a group", ["look", "lines"], 4, { mode: "rich", look: { lines: 4 } }],
  ["in place of a number", ["mode", "deep"], 4, { look: { lines: 3 }, mode: { deep: 4 } }],
  ["nothing, which removes it", ["look", "lines"], undefined, { mode: "rich", look: {} }],
  ["nowhere", [], 4, { mode: "rich", look: { lines: 3 } }]
])("writes a value %s", (_, path, value, after) => {
  const written = withValue({ mode: "rich", look: { lines: 3 } }, path, value)
  // Compared as text because the order of the keys counts too: the written key moves to the end,
  // as `mode` does in the second case.
  expect(JSON.stringify(written)).toBe(JSON.stringify(after))
})

import { Schema } from "effect"
import { toJsonSchemaDocument, toRepresentation } from "effect/SchemaRepresentation"
import type { OskaModule } from "#shared/desktop/modules/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { IconComponent } from "../../../base/design-system/index.ts"
import type { ModuleRenderer, ModuleTranslator } from "../modules/ModuleRenderer.ts"
import { fieldsOf, type SettingField } from "./settingFields.ts"

export interface ModuleSettingsForm {
  /** A key of the module's texts. */
  readonly title: string | null
  readonly fields: readonly SettingField[]
}

export function moduleSettingsForm({ settings }: OskaModule): ModuleSettingsForm {
  if (!settings) return { title: null, fields: [] }
  // `Schema` has this in one call, which would then come with the first page.
  const representation = toRepresentation(Schema.toCodecJson(settings).ast)
  const { schema, definitions } = toJsonSchemaDocument(representation)
  const whole = withoutReferences(schema, definitions)
  if (!isRecord(whole)) return { title: null, fields: [] }
  return { title: typeof whole.title === "string" ? whole.title : null, fields: fieldsOf(whole) }
}

/** A module's place in the settings. */
export interface ModuleSettingsEntry {
  readonly id: string
  readonly title: string
  readonly icon: IconComponent
  readonly renderer: ModuleRenderer
  /** The texts of what can be set and done there. */
  readonly keywords: readonly string[]
}

/** One section for each module that has something to set or to do. */
export function moduleSettingsSections(
  renderers: readonly ModuleRenderer[],
  translatorOf: (renderer: ModuleRenderer) => ModuleTranslator
): readonly ModuleSettingsEntry[] {
  return renderers.flatMap((renderer) => {
    const { module, icon } = renderer
    const { title, fields } = moduleSettingsForm(module)
    const actions = Object.values(module.settingActions ?? {})
    if (fields.length === 0 && actions.length === 0) return []
    const t = translatorOf(renderer)
    const keys = actions.flatMap(({ title, description }) => [title, description])
    const keywords = [...textsOf(fields), ...keys].map((key) => t(key))
    const name = title === null ? module.id : t(title)
    return [{ id: `module:${module.id}`, title: name, icon, renderer, keywords }]
  })
}

/** A group is not seen itself, only its fields are. */
const textsOf = (fields: readonly SettingField[]): readonly string[] =>
  fields.flatMap(({ title, description, control }) =>
    control?.type === "group"
      ? textsOf(control.fields)
      : [title, description].filter((text) => text !== null)
  )

/** Schemas that have a name stand apart in the document, and others refer to them. */
function withoutReferences(
  schema: unknown,
  definitions: Readonly<Record<string, unknown>>,
  above: readonly unknown[] = []
): unknown {
  if (Array.isArray(schema))
    return schema.map((item) => withoutReferences(item, definitions, above))
  if (!isRecord(schema)) return schema
  const { $ref: reference } = schema
  if (typeof reference === "string") {
    // One that contains itself has no end, and no control.
    if (above.includes(reference)) return {}
    const name = reference.slice(reference.lastIndexOf("/") + 1)
    return withoutReferences(definitions[name], definitions, [...above, reference])
  }
  return Object.fromEntries(
    Object.entries(schema).map(([key, value]) => [
      key,
      withoutReferences(value, definitions, above)
    ])
  )
}

/*
 * Draws the settings of one module as rows, followed by a row for each action that the module
 * offers. The form comes from the module's schema and the values from the shared store, encoded to
 * JSON for the controls. A change travels back through `save`, which checks the settings as a
 * whole before it stores them; the store then updates the rows. Refused values never reach the
 * store and only leave an error under their field's path.
 */
import { Schema } from "effect"
import { useMemo, type ReactNode } from "react"
import {
  areSoundSettings,
  soundSettings,
  type OskaModule,
  type OskaSettingAction
} from "#shared/desktop/modules/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import {
  SivoButton,
  SivoSetting,
  toast,
  useSivoConfirmDialog,
  useSivoResetState
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { moduleRuntimes } from "../modules/ModuleContext.ts"
import type { ModuleRenderer } from "../modules/ModuleRenderer.ts"
import { useModuleTranslator } from "../modules/useModuleTranslator.ts"
import { moduleSettingsForm } from "./moduleSettingsForm.ts"
import { pathKey, SettingRows, type SettingError } from "./SettingRows.tsx"
import {
  oskaModuleSettingsStore,
  useStoredOskaModuleSettings
} from "./useStoredOskaModuleSettings.ts"
import { withValue } from "./withValue.ts"

export interface ModuleSettingsSectionProps {
  readonly renderer: ModuleRenderer
  readonly visible: boolean
  /** What follows a field, by its key. */
  readonly afterField?: Readonly<Record<string, ReactNode>>
}

/**
 * Keyed by `pathKey`, so the field `lines` in the group `look` has its error under "look.lines".
 */
type Errors = Readonly<Record<string, SettingError>>

/** Everything that can be set of a module, and what can be done there. */
export function ModuleSettingsSection({
  renderer,
  visible,
  afterField
}: ModuleSettingsSectionProps) {
  // Two sources of text: `texts` has the page's own, such as the errors, and `t` those of the
  // module.
  const texts = useTranslations("Panels")
  const { module } = renderer
  const t = useModuleTranslator()(renderer)
  // Depends on the module alone, so the schema is not turned into a form again with each changed
  // value.
  const { fields } = useMemo(() => moduleSettingsForm(module), [module])
  const settings = useStoredOskaModuleSettings(module)
  // What was refused is forgotten when people come back.
  const [errors, setErrors] = useSivoResetState<Errors>({}, [visible])

  const save = (path: readonly string[], value: unknown): void => {
    // Reads the store at the time of saving, not the rendered `settings`, so a change that came in
    // since the last render is not overwritten.
    const stored = soundSettings(module, oskaModuleSettingsStore.get(module.id))
    const next = withValue(stored, path, value)
    // The check covers all settings, not just the field. When it fails the store keeps what it
    // had, and the error goes to the field that was edited.
    if (!areSoundSettings(module, next)) {
      setErrors({ ...errors, [pathKey(path)]: "value" })
      return
    }
    oskaModuleSettingsStore.set(module.id, next)
    // Clears only this field's error; others stay until their own field is saved or the section's
    // visibility changes.
    setErrors(withoutKey(errors, pathKey(path)))
  }

  return (
    <SivoSetting>
      <SettingRows
        sectionId={`module:${module.id}`}
        fields={fields}
        path={[]}
        values={encode(module.settings, settings)}
        suggestions={{}}
        errors={errors}
        t={t}
        errorText={(error) => texts(`setting_error.${error}`)}
        onSave={save}
        onInvalid={(path, error) => setErrors({ ...errors, [pathKey(path)]: error })}
        {...(afterField && { afterField })}
      />
      {Object.entries(module.settingActions ?? {}).map(([id, action]) => (
        <SettingActionRow key={id} id={id} action={action} renderer={renderer} />
      ))}
    </SivoSetting>
  )
}

interface SettingActionRowProps {
  readonly id: string
  readonly action: OskaSettingAction
  readonly renderer: ModuleRenderer
}

/** Asks before it does what cannot be taken back, and says how it went. */
function SettingActionRow({ id, action, renderer }: SettingActionRowProps) {
  const t = useModuleTranslator()(renderer)
  const { confirm } = useSivoConfirmDialog()
  const run = async (): Promise<void> => {
    try {
      // The action gets a function instead of a runtime, since it is the action that knows which
      // scope it works in.
      await renderer.settingActions?.[id]?.((scope) => moduleRuntimes.get(renderer.module, scope))
      toast.success(t(action.successMessage))
    } catch (error) {
      captureException(error)
      toast.error(t(action.failureMessage))
    }
  }
  // Each action is confirmed first, destructive or not; `run` starts only from the dialog's
  // button.
  const ask = (): void =>
    confirm({
      title: t(action.confirmationTitle),
      description: t(action.confirmationDescription),
      confirm: { label: t(action.title), isDestructive: action.destructive, onClick: run }
    })
  return (
    <SivoSetting.Row title={t(action.title)} description={t(action.description)}>
      <SivoButton variant={action.destructive ? "danger" : "secondary"} onClick={ask}>
        {t(action.title)}
      </SivoButton>
    </SivoSetting.Row>
  )
}

/**
 * The controls edit JSON values, while `settings` holds decoded ones, which may differ in form. A
 * module without a schema yields an empty record, so its rows find no values.
 */
function encode(
  schema: OskaModule["settings"],
  settings: unknown
): Readonly<Record<string, unknown>> {
  const encoded = schema ? Schema.encodeUnknownSync(Schema.toCodecJson(schema))(settings) : null
  return isRecord(encoded) ? encoded : {}
}

function withoutKey(errors: Errors, key: string): Errors {
  return Object.fromEntries(Object.entries(errors).filter(([other]) => other !== key))
}

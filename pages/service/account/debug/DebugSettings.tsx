/*
 * Lists the settings and lets some of them be overridden for this page. Values and levels come
 * from `useAppSettings`, while the overrides are read separately to mark a row and fill its
 * control. A change goes through `changeSettingOverride` into the shared store, whose subscription
 * renders the list again.
 */
import { SivoInput, SivoSwitch } from "../../../base/design-system/index.ts"
import { useAppSettings } from "../settings/useAppSettings.ts"
import {
  DebugBooleanValue,
  DebugNonBooleanValuePreview,
  DebugResolutionLevelBadge
} from "./DebugValues.tsx"
import { changeSettingOverride, useSettingOverrides } from "./settingOverrides.ts"

/** All settings with their values and where those come from. Others can be tried out in this window. */
export function DebugSettings() {
  const settings = useAppSettings()
  // The badge tests for a key with `in`, so a withdrawn override must lose its key instead of
  // holding undefined. `withOverride` sees to that.
  const overrides = useSettingOverrides()
  return (
    <ul className="divide-y divide-default">
      {Object.entries(settings).map(([name, { value, level }]) => (
        <li key={name} className="grid gap-2 py-2 text-ui-sm">
          <div className="flex items-center gap-3">
            <code className="min-w-0 flex-1 truncate">{name}</code>
            {typeof value === "boolean" && <DebugBooleanValue value={value} />}
            <DebugResolutionLevelBadge
              level={name in overrides ? "override" : (level ?? "service")}
            />
            <OverrideControl name={name} value={value} override={overrides[name]} />
          </div>
          {typeof value !== "boolean" && value !== null && (
            <DebugNonBooleanValuePreview value={value} />
          )}
        </li>
      ))}
    </ul>
  )
}

interface OverrideControlProps {
  readonly name: string
  readonly value: unknown
  /**
   * Undefined when nothing is overridden, which leaves the switch off and the text field empty.
   */
  readonly override: unknown
}

/** Only a switch that is off and a text can be tried out: an empty override is none. */
function OverrideControl({ name, value, override }: OverrideControlProps) {
  const label = `Override ${name}`
  const handleOverrideChange = (value: unknown) => changeSettingOverride(name, value)
  // The second condition keeps the switch in place when the override has itself turned the value
  // to true; otherwise it could not be switched back. A setting that is true without an override
  // gets no switch, since false is an empty value and would not be stored.
  if (value === false || override === true) {
    return (
      <SivoSwitch
        aria-label={label}
        checked={override === true}
        onCheckedChange={handleOverrideChange}
      />
    )
  }
  // The blank span takes up room where a row has no control, so that the badges stay in line.
  if (name !== "appName") return <span className="w-7.5" />
  return (
    <SivoInput
      aria-label={label}
      className="w-32"
      value={typeof override === "string" ? override : ""}
      onChange={({ target }) => handleOverrideChange(target.value)}
    />
  )
}

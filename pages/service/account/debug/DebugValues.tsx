/*
 * Renders a setting's value and the level it comes from. Booleans become a coloured badge, other
 * values a scrollable block of text or indented JSON. The level badge draws its colour and icon
 * from two tables keyed by `DebugLevel`, so the three parts work independently of each other.
 */
import type { SettingLevel } from "#shared/service/settings.ts"
import {
  IconCheck,
  IconCloud,
  IconFolder,
  IconOffice2,
  IconUser,
  IconWrench,
  IconXmark,
  SivoBadge,
  SivoBadgeIcon,
  type IconComponent,
  type SivoBadgeProps
} from "../../../base/design-system/index.ts"

/**
 * Shows the state by colour, icon and word together, so it can be read without telling green from
 * red.
 */
export function DebugBooleanValue({ value }: { readonly value: boolean }) {
  return (
    <span className="flex justify-center">
      <SivoBadge color={value ? "green" : "red"}>
        <SivoBadgeIcon icon={value ? IconCheck : IconXmark} />
        {String(value)}
      </SivoBadge>
    </span>
  )
}

export interface DebugNonBooleanValuePreviewProps {
  readonly value: unknown
  /** Names the language above the value. */
  readonly showHeader?: boolean
}

export function DebugNonBooleanValuePreview({
  value,
  showHeader = false
}: DebugNonBooleanValuePreviewProps) {
  // Arrays and objects are "json". Null is excluded by hand, because its `typeof` is "object" too;
  // it is labelled "text" and prints as null.
  const language = typeof value === "object" && value !== null ? "json" : "text"
  return (
    <div dir="ltr" className="max-h-40 overflow-auto rounded-control bg-muted p-2 text-ui-xs">
      {showHeader && <div className="pb-1 text-subtle">{language}</div>}
      <pre data-language={language}>{formatNonBooleanValueForTooltip(value)}</pre>
    </div>
  )
}

/**
 * Strings stay without quotes. `JSON.stringify` returns undefined for undefined, functions and
 * symbols, hence the fallback text. It throws on circular objects and on bigints, so such values
 * must not get here.
 */
export const formatNonBooleanValueForTooltip = (value: unknown): string =>
  typeof value === "string" ? value : (JSON.stringify(value, null, 2) ?? "undefined")

/** Where a value comes from: "service" when nobody has changed it, "override" when it is tried out. */
export type DebugLevel = SettingLevel | "service" | "override"

/**
 * The full `Record` makes the compiler demand a colour for each level: a new `SettingLevel` does
 * not build until it is added here and to the icons.
 */
const LEVEL_COLOR_SCHEME: Readonly<Record<DebugLevel, SivoBadgeProps["color"]>> = {
  service: "gray",
  organization: "blue",
  workspace: "teal",
  user: "plum",
  override: "orange"
}

const LEVEL_ICON: Readonly<Record<DebugLevel, IconComponent>> = {
  service: IconCloud,
  organization: IconOffice2,
  workspace: IconFolder,
  user: IconUser,
  override: IconWrench
}

/**
 * Turns "workspace" into "Workspace". The assertion holds because no level is an empty string.
 */
const getLabel = (level: DebugLevel): string => level[0]!.toUpperCase() + level.slice(1)

export function DebugResolutionLevelBadge({ level }: { readonly level: DebugLevel }) {
  return (
    <SivoBadge color={LEVEL_COLOR_SCHEME[level]}>
      <SivoBadgeIcon icon={LEVEL_ICON[level]} />
      {getLabel(level)}
    </SivoBadge>
  )
}

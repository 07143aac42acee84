import type { ServiceSettings } from "#shared/service/settings.ts"

/** What the organization and the user's plan let the user do. */
export type AppSettings = {
  readonly [Name in keyof ServiceSettings]-?: NonNullable<ServiceSettings[Name]>
}

/** Older services give the work product to everybody, and know nothing of the rest. */
export const withWorkAccessDefault = ({
  workAccessEnabled = { value: true },
  desktopRecordingEnabled = { value: false },
  desktopWhisperEnabled = { value: false },
  webSearchConfirmationEnforced = { value: false },
  oskaWorkComputerAccessPolicy = { value: false },
  ...settings
}: ServiceSettings): AppSettings => ({
  ...settings,
  workAccessEnabled,
  desktopRecordingEnabled,
  desktopWhisperEnabled,
  webSearchConfirmationEnforced,
  oskaWorkComputerAccessPolicy
})

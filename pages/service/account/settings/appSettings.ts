import type { ServiceSettings } from "#shared/service/settings.ts"

/** What the organization and the user's plan let the user do. */
export type AppSettings = {
  readonly [Name in keyof ServiceSettings]-?: NonNullable<ServiceSettings[Name]>
}

/** A service that does not know the right to use the work product gives it to everybody. */
export const withWorkAccessDefault = ({
  workAccessEnabled = { value: true },
  webSearchConfirmationEnforced = { value: false },
  oskaWorkComputerAccessPolicy = { value: false },
  ...settings
}: ServiceSettings): AppSettings => ({
  ...settings,
  workAccessEnabled,
  webSearchConfirmationEnforced,
  oskaWorkComputerAccessPolicy
})

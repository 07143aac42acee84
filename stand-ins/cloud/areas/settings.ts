import type { SettingsHandlers } from "#shared/service/settings.ts"

export const settings: SettingsHandlers = {
  get: () => ({
    chatTabEnabled: { value: true },
    codeTabEnabled: { value: true },
    workTabEnabled: { value: true },
    workAccessEnabled: { value: true },
    oskaCodeWebEnabled: { value: true }
  })
}

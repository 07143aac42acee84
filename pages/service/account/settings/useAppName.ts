import { useLocale } from "../../../base/i18n/index.ts"
import { getAppNameFromSetting } from "./appName.ts"
import { useAppSetting } from "./useAppSettings.ts"

/** What the app is called here, in the user's language. */
export const useAppName = (): string => getAppNameFromSetting(useAppSetting("appName"), useLocale())

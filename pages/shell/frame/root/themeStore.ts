import { themeSourceStore } from "#shared/desktop/shell/theme.ts"
import type { SivoThemeStore } from "../../../base/design-system/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"

const { subscribe, getItem, setItem } = getLocalSyncedStore(themeSourceStore)

/** The theme that the user has chosen, the same in all windows. */
export const themeStore: SivoThemeStore = { subscribe, get: getItem, set: setItem }

import { applyInitialTheme } from "./applyInitialTheme.ts"
import { createI18nBridge } from "./createI18nBridge.ts"
import { handOffIpcPort } from "./handOffIpcPort.ts"
import { reportDrawnParts } from "./reportDrawnParts.ts"

// For windows that show one thing, which the main process tells over the page's port.
applyInitialTheme()
handOffIpcPort()
reportDrawnParts()
Object.assign(window, { __I18N__: createI18nBridge() })

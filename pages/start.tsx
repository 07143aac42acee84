import { createRoot } from "react-dom/client"
import type { $ZodConfig } from "zod/v4/core"
import { exposeDesignSystemInspectorAttrs } from "./base/design-system/index.ts"
import "./base/design-system/styles.css"
import { answerTabRequests } from "./panels/dock/index.ts"
import { overrideSessionFeatureFlags } from "./service/account/index.ts"
import { startQuerySync } from "./service/query-sync/index.ts"
import { queryClient } from "./service/query/index.ts"
import { beginAgain, sendTelemetry, SpaApp } from "./shell/frame/index.ts"

// Schemas come late, and read this when they do. The page's policy forbids them to compile
// themselves, and would report each attempt.
Object.assign(globalThis, { __zod_globalConfig: { jitless: true } satisfies Partial<$ZodConfig> })
exposeDesignSystemInspectorAttrs(import.meta.env.DEV)
sendTelemetry()
startQuerySync()
answerTabRequests()
overrideSessionFeatureFlags(queryClient, window.desktopAPI?.featureFlagOverrides)
const root = document.getElementById("root")!
createRoot(root, { onUncaughtError: beginAgain }).render(<SpaApp />)

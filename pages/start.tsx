import { createRoot } from "react-dom/client"
import { config as configureSchemas } from "zod/v4/core"
import "./design-system/styles.css"
import { overrideSessionFeatureFlags } from "./account/index.ts"
import { queryClient } from "./query/index.ts"
import { startQuerySync } from "./query-sync/index.ts"
import { sendTelemetry, SpaApp } from "./shell/index.ts"

// The page's policy forbids them to compile themselves, and would report each attempt.
configureSchemas({ jitless: true })
sendTelemetry()
startQuerySync()
overrideSessionFeatureFlags(queryClient, window.desktopAPI?.featureFlagOverrides)
createRoot(document.getElementById("root")!).render(<SpaApp />)

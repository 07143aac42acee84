/*
 * Mounts RecorderApp in the page's root element and hands it window.recorderAPI, which has to
 * exist before this module runs; nothing is shown while something inside the Suspense boundary
 * still loads.
 */
import { Suspense } from "react"
import { createRoot } from "react-dom/client"
import type { RecorderAPI } from "#shared/desktop/recording/recorderAPI.ts"
import { I18nProvider } from "../../base/i18n/index.ts"
import { RecorderApp } from "./RecorderApp.tsx"
import "./styles.css"

declare global {
  interface Window {
    readonly recorderAPI: RecorderAPI
  }
}

createRoot(document.getElementById("root")!).render(
  <Suspense fallback={null}>
    <I18nProvider>
      <div className="h-dvh">
        <RecorderApp api={window.recorderAPI} />
      </div>
    </I18nProvider>
  </Suspense>
)

/*
 * Shows the minimum-version dialog in five fixed states, from an update that must be made by hand
 * to a download that failed.
 */
import type { GallerySection } from "../../../../base/design-system/gallery/GallerySection.ts"
import { RpcRuntimeProvider } from "../../../../base/rpc/index.ts"
import { MinimumVersionDialog } from "./MinimumVersionDialog.tsx"
import type { PromptState } from "./promptActions.ts"

/**
 * The dialog uses nothing of the runtime but `command`, so this one method is enough, and pressing
 * a button does nothing. The cast lets it stand in for the whole type.
 */
const runtime = { command: async () => {} } as never
const example = (state: PromptState) => ({
  Example: () => (
    <RpcRuntimeProvider runtime={runtime}>
      <MinimumVersionDialog state={state} />
    </RpcRuntimeProvider>
  ),
  frameHeight: 260
})
/**
 * `as const` keeps "outdated" a literal, without which the examples spread from it would not fit
 * `PromptState`.
 */
const outdated = {
  reason: "outdated",
  currentVersion: "1.2.0",
  minimumVersion: "2.0.0"
} as const

export default {
  title: "Version of the app",
  examples: {
    "By hand": example({ ...outdated, dialog: { status: "managed" } }),
    Offered: example({ ...outdated, dialog: { status: "outdated" } }),
    "On its way": example({ ...outdated, dialog: { status: "downloading", percent: 41 } }),
    "None there": example({ ...outdated, dialog: { status: "no-update" } }),
    "Did not arrive": example({
      reason: "download-failed",
      dialog: { status: "failed", download: true }
    })
  }
} satisfies GallerySection

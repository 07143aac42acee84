/*
 * Shows a destructive question in the gallery, open without a click. It draws nothing itself: the
 * provider above it shows the dialog.
 */
import { useEffect } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { useSivoConfirmDialog } from "./SivoInternalConfirmDialog.tsx"

function Question() {
  const { confirm } = useSivoConfirmDialog()
  // Asking sets state in the provider, which must not happen while rendering.
  useEffect(
    () =>
      confirm({
        title: "Delete 4 chats?",
        description: "They leave all your devices. Files you saved from them stay in your folders.",
        cancel: { label: "Keep them" },
        confirm: { label: "Delete chats", isDestructive: true }
      }),
    [confirm]
  )
  return null
}

export default {
  title: "Alert dialogs",
  examples: { Question: { Example: Question, frameHeight: 240 } }
} satisfies GallerySection

/*
 * Shows the same contents in two ways: as still samples drawn directly with `SivoToast`, and as
 * real toasts sent through `toast` to a mounted toaster.
 */
import { useEffect } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoInternalToaster } from "./SivoInternalToaster.tsx"
import { SivoToast, type SivoToastContent } from "./SivoToast.tsx"
import { toast } from "./toast.tsx"

const contents: readonly SivoToastContent[] = [
  {
    variant: "success",
    title: (
      <>
        Moved to <strong>Storage</strong>
      </>
    ),
    actions: [{ children: "Undo" }]
  },
  {
    variant: "error",
    title: "The file could not be saved",
    description: "The disk is full. Free some space and save again."
  },
  { variant: "warning", title: "Your session ends in five minutes" },
  { variant: "info", title: "Copied as Markdown" },
  { variant: "loading", title: "Exporting 14 slides" },
  { title: "The meeting has ended" }
]

/**
 * The variant serves as the key, so no two contents may share one; the last has none and counts as
 * "default". Closing does nothing here, as the samples are not held by the platform.
 */
function Variants() {
  return (
    <SivoFlex direction="column" gap={3} className="w-105">
      {contents.map((content) => (
        <div key={content.variant ?? "default"} className="rounded-card-md shadow-lg">
          <SivoToast {...content} isDismissible={Boolean(content.actions)} close={() => {}} />
        </div>
      ))}
    </SivoFlex>
  )
}

/**
 * The toasts never end by themselves and are not children of this component, so the cleanup
 * dismisses them by the names that `toast` returned. They may be sent before the toaster has
 * loaded, as they wait for it.
 */
function Stack() {
  useEffect(() => {
    const ids = contents.slice(0, 3).map((content) => toast(content, { duration: Infinity }))
    return () => ids.forEach((id) => toast.dismiss(id))
  }, [])
  return <SivoInternalToaster expand />
}

export default {
  title: "Toasts",
  examples: { Variants, Stack: { Example: Stack, frameHeight: 220 } }
} satisfies GallerySection

import { useEffect } from "react"
import { readFiles } from "../../composer/index.ts"

/**
 * Files that are dropped beside the text are meant for the message, too. Left alone, the browser would
 * open them in place of the app. Null: the message takes none.
 */
export function useFileDrops(onFiles: ((files: readonly File[]) => void) | null): void {
  useEffect(() => {
    const listen = (event: DragEvent) => {
      const { dataTransfer, defaultPrevented, target, type } = event
      if (defaultPrevented || !dataTransfer?.types.includes("Files")) return
      event.preventDefault()
      // What lies over the page hides the composer.
      const isCovered = target instanceof Element && target.closest("[role=dialog]") !== null
      const take = isCovered ? null : onFiles
      dataTransfer.dropEffect = take ? "copy" : "none"
      const files = type === "drop" ? readFiles(dataTransfer) : []
      if (files.length > 0) take?.(files)
    }
    document.addEventListener("dragover", listen)
    document.addEventListener("drop", listen)
    return () => {
      document.removeEventListener("dragover", listen)
      document.removeEventListener("drop", listen)
    }
  }, [onFiles])
}

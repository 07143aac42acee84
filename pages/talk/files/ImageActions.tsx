/*
 * Puts two buttons over a picture, which read its bytes only when clicked. One passes them on as a
 * download, the other turns them into a PNG for the clipboard. Both go through `run`, so a failure
 * of either is logged and shown with the same message.
 */
import {
  IconCopy,
  IconDownload,
  toast,
  writeClipboardItem
} from "../../base/design-system/index.ts"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { downloadBlobFile } from "../../base/downloads/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { convertImageToPng, downloadImage } from "../../parts/links/index.ts"
import { ThumbnailButton } from "./ThumbnailButton.tsx"

interface ImageActionsProps {
  readonly src: string
  /** Under which it is saved. Without it, its address tells. */
  readonly fileName?: string | undefined
}

/** Saves or copies the picture below it. */
export function ImageActions({ src, fileName }: ImageActionsProps) {
  const t = useTranslations("Chat.file_display")
  const reader = useDesktop().desktopApi
  const save = async (): Promise<void> => {
    const image = await downloadImage(reader, src)
    // An empty name counts as none here, and the one found by `downloadImage` is taken.
    downloadBlobFile({ blob: image.blob, filename: fileName || image.fileName })
  }
  const copy = async (): Promise<void> => {
    // Waits for the bytes by itself: the right to write ends soon after the click.
    const png = downloadImage(reader, src).then(({ blob }) => convertImageToPng(blob))
    // The item gets the promise, not the bytes; if reading or converting fails, the write fails
    // with it and `run` reports it.
    await writeClipboardItem(new ClipboardItem({ "image/png": png }))
  }
  const run = (action: () => Promise<void>) => () => {
    action().catch((error: unknown) => {
      logFailure("Failed to read a picture", { error })
      toast.error({
        title: t("download_problem.download_failed.title"),
        description: t("download_problem.download_failed.cause")
      })
    })
  }
  return (
    <>
      <ThumbnailButton icon={IconDownload} aria-label={t("save_picture")} onClick={run(save)} />
      <ThumbnailButton icon={IconCopy} aria-label={t("copy_picture")} onClick={run(copy)} />
    </>
  )
}

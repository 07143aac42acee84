/*
 * Plays a video or audio file held in memory as base64 text, with the browser's own controls. Both
 * players take their source from useMediaSource as a ref, and report back once the metadata is
 * read or the element fails.
 */
import type { BytesPreviewProps } from "../PreviewProps.ts"
import { useMediaSource } from "./useMediaSource.ts"

export interface PlayerProps extends Pick<BytesPreviewProps, "path" | "base64" | "mimeType"> {
  /** It can be played. */
  readonly onLoad: () => void
  /**
   * The element can't play the data, or broke off while reading it.
   */
  readonly onError: () => void
}

export function VideoPlayer({ path, base64, mimeType, onLoad, onError }: PlayerProps) {
  return (
    <video
      ref={useMediaSource(base64, mimeType)}
      controls
      aria-label={path}
      onLoadedMetadata={onLoad}
      onError={onError}
      className="max-h-full max-w-full"
    />
  )
}

export function AudioPlayer({ path, base64, mimeType, onLoad, onError }: PlayerProps) {
  return (
    <audio
      ref={useMediaSource(base64, mimeType)}
      controls
      aria-label={path}
      onLoadedMetadata={onLoad}
      onError={onError}
      className="w-full max-w-md"
    />
  )
}

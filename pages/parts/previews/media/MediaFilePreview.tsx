/*
 * Shows a video or audio player for the bytes of a file, and a message in its place once the
 * player reports an error. The kind picks the player, while opening and failing are told to the
 * owner through optional callbacks.
 */
import { useState } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PreviewFailure } from "../kit/PreviewFailure.tsx"
import type { BytesPreviewProps } from "../PreviewProps.ts"
import { AudioPlayer, VideoPlayer } from "./players.tsx"

const players = { video: VideoPlayer, audio: AudioPlayer }

export interface MediaFilePreviewProps extends BytesPreviewProps {
  readonly kind: keyof typeof players
}

export function MediaFilePreview(props: MediaFilePreviewProps) {
  // A new digest mounts a new MediaView, so a file that failed does not keep its changed content
  // from being tried.
  return <MediaView key={props.digest} {...props} />
}

function MediaView({
  kind,
  path,
  base64,
  mimeType,
  openOutside,
  onOpened,
  onFailed
}: MediaFilePreviewProps) {
  const t = useTranslations("Previews")
  const [isPlayable, setIsPlayable] = useState(true)
  const Player = players[kind]
  if (!isPlayable) {
    const name = nameOfPath(path)
    return <PreviewFailure openOutside={openOutside}>{t("not_playable", { name })}</PreviewFailure>
  }
  return (
    <div className="flex size-full items-center justify-center p-4">
      <Player
        path={path}
        base64={base64}
        mimeType={mimeType}
        onLoad={() => onOpened?.()}
        onError={() => {
          setIsPlayable(false)
          onFailed?.()
        }}
      />
    </div>
  )
}

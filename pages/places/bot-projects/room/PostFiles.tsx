/*
 * Lists a post's files as picture tiles or plain rows that open in the project panel. The address
 * of a file decides how: if it leads to a path in the project's folder the file opens as a
 * document, otherwise it is looked up by post and address. Pictures from the project's folder get
 * a preview, which is asked for with regard to whether the tile is near the screen.
 */
import { SivoDocumentIcon, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useFormatFileSize, useTranslations } from "../../../base/i18n/index.ts"
import {
  previewOf,
  projectDocPathOfHref,
  useDriveImage,
  type RoomFile,
  type RoomPost
} from "../../../bots/projects/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { useOpenProjectPanel } from "../tabs/useOpenProjectPanel.ts"
import { useNearScreen } from "./useNearScreen.ts"

/** What a post has brought along. Each opens beside the room. */
export function PostFiles({ post }: { readonly post: RoomPost }) {
  const t = useTranslations("Bots.room")
  const { project } = useRoomHost()
  if (post.files.length === 0) return null
  return (
    <ul aria-label={t("files")} className="mt-2 -ms-1 flex flex-wrap gap-2">
      {post.files.map((file) => {
        // While there is no project there is no folder to match against, so path is null and even
        // a picture is drawn as a row.
        const folder = project?.shortId
        const path = folder ? projectDocPathOfHref(file.uri, folder) : null
        return (
          <li key={file.uri} className="min-w-0">
            {path !== null && previewOf(file) === "image" ? (
              <PictureTile path={path} file={file} />
            ) : (
              <FileRow post={post} file={file} path={path} />
            )}
          </li>
        )
      })}
    </ul>
  )
}

interface FileRowProps {
  readonly post: RoomPost
  readonly file: RoomFile
  /** Among the project's own files. */
  readonly path: string | null
}

/**
 * Without a path the address alone doesn't say where the file belongs, so the post's id goes along
 * with it.
 */
function FileRow({ post, file, path }: FileRowProps) {
  const open = useOpenProjectPanel()
  const formatSize = useFormatFileSize()
  // The size may be missing. It is compared with undefined below, so an empty file still shows its
  // 0 bytes.
  const { uri, name, size } = file
  return (
    <button
      type="button"
      onClick={() =>
        open(path === null ? { kind: "file", messageId: post.id, uri } : { kind: "doc", path })
      }
      className="flex h-9 max-w-full min-w-0 items-center gap-2 rounded-card-md bg-card px-2.5 text-ui-sm ring-1 ring-default hover:bg-state-hover"
    >
      <SivoDocumentIcon name={name} />
      <bdi className="truncate">{name}</bdi>
      {size !== undefined && (
        <span className="shrink-0 text-ui-xs text-subtle">{formatSize(size)}</span>
      )}
    </button>
  )
}

/**
 * Three states of src are told apart: undefined is still pending and shows the skeleton, null
 * can't be shown and gets the icon with the name, and a string is the picture. Testing for mere
 * falsiness would merge the first two. The fixed height keeps the tile equally tall in all of
 * them.
 */
function PictureTile({ path, file }: { readonly path: string; readonly file: RoomFile }) {
  const open = useOpenProjectPanel()
  const { projectId } = useRoomHost()
  // observeNear must sit on the button, which is there in each state of the picture; on the image
  // it would have nothing to watch before loading.
  const { isNear, observeNear } = useNearScreen()
  const { src } = useDriveImage(projectId, path, isNear)
  return (
    <button
      ref={observeNear}
      type="button"
      title={file.name}
      onClick={() => open({ kind: "doc", path })}
      className="grid h-36 max-w-full min-w-36 place-items-center overflow-hidden rounded-card-md bg-muted ring-1 ring-default"
    >
      {src === undefined ? (
        <SivoSkeleton className="size-full" />
      ) : src === null ? (
        <TileFallback name={file.name} />
      ) : (
        <img src={src} alt={file.name} className="h-full object-contain" />
      )}
    </button>
  )
}

/** A file that can't be shown small. */
const TileFallback = ({ name }: { readonly name: string }) => (
  <span className="grid max-w-full justify-items-center gap-2 p-2 text-ui-sm">
    <SivoDocumentIcon name={name} size={32} />
    <bdi className="max-w-full truncate">{name}</bdi>
  </span>
)

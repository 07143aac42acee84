import { useSivoResetState } from "../../../base/design-system/index.ts"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"

/** The file that a viewer shows. It stays the same object until the digest tells of another content. */
export function usePreviewFile(
  path: string,
  base64: string,
  digest: string,
  mimeType: string
): File {
  const [file] = useSivoResetState(
    () => new File([base64ToBytes(base64)], path, { type: mimeType }),
    [digest]
  )
  return file
}

import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { useFormatter } from "./index.ts"

/** Writes a size in bytes as people say it: "1.4 MB". */
export function useFormatFileSize(): (bytes: number) => string {
  const format = useFormatter()
  return (bytes) => formatByteSize(bytes, (value, options) => format.number(value, options))
}

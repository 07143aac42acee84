import type { ReadRules } from "#shared/desktop/files-layer/messages.ts"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { BridgeFilesLayer } from "./BridgeEntry.ts"

/**
 * Most questions never need this computer: the process starts with the first call. Each call goes by what its
 * user lets the assistant read at that moment.
 */
export function startWithFirstCall(
  filesLayer: BridgeFilesLayer,
  readRules: () => ReadRules
): BridgeFilesLayer {
  let started: Promise<void> | null = null
  let rules: ReadRules | null = null
  const transport: BridgeFilesLayer = {
    ...filesLayer,
    start() {
      Object.assign(filesLayer, {
        onmessage: (message) => transport.onmessage?.(message)
      } satisfies Pick<BridgeFilesLayer, "onmessage">)
      return Promise.resolve()
    },
    async send(message) {
      const current = readRules()
      if (!isEqual(current, rules)) filesLayer.setReadRules(current)
      rules = current
      // Where that fails, the files layer answers by itself.
      started ??= filesLayer.start().catch(() => {})
      await started
      await filesLayer.send(message)
    }
  }
  return transport
}

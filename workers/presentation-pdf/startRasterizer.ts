import { initWasm } from "@resvg/resvg-wasm"

/** Its address, or its bytes. */
export type RasterizerModule = string | BufferSource

let started: Promise<void> | undefined

/** It can be started only once a thread. */
export function startRasterizer(module: RasterizerModule): Promise<void> {
  started ??= initWasm(module)
  return started
}

import type { DrawingSurface } from "./surface/DrawingSurface.ts"

// The one file that asks what runs this engine. Everything here may be missing, in a page, a worker or Node.
interface Host {
  readonly OffscreenCanvas?: new (width: number, height: number) => HostCanvas
  readonly document?: { createElement(tag: "canvas"): HostCanvas }
  readonly process?: { readonly versions?: { readonly node?: string } }
  readonly Blob?: new (parts: readonly Uint8Array[], options?: { type: string }) => unknown
  readonly Response?: new (stream: unknown) => { arrayBuffer(): Promise<ArrayBuffer> }
  readonly createImageBitmap?: (blob: unknown) => Promise<PlatformImage>
  readonly CompressionStream?: new (format: "deflate") => ByteTransform
  readonly DecompressionStream?: new (format: "deflate") => ByteTransform
  readonly console?: { warn(...parts: readonly unknown[]): void }
}

interface HostCanvas {
  width: number
  height: number
  getContext(kind: "2d", options?: { willReadFrequently: boolean }): DrawingSurface | null
}

interface ByteTransform {
  readonly readable: {
    getReader(): {
      read(): Promise<{ readonly done: boolean; readonly value?: Uint8Array }>
      cancel(): Promise<void>
    }
  }
  readonly writable: {
    getWriter(): { write(bytes: Uint8Array): Promise<void>; close(): Promise<void> }
  }
}

/** A picture that the platform decoded. It holds memory until it is closed. */
export interface PlatformImage {
  readonly width: number
  readonly height: number
  close(): void
}

interface CanvasModule {
  readonly createCanvas: (width: number, height: number) => HostCanvas
}

const host = globalThis as unknown as Host
let canvasModule: Promise<CanvasModule | null> | null = null
let loadedCanvasModule: CanvasModule | null = null

/**
 * The canvas of a server, where it has one installed. The answer is kept, so that `createPlatformCanvas`
 * can give it later without waiting.
 */
export function ensureNodeCanvasModule(): Promise<CanvasModule | null> {
  canvasModule ??= loadCanvasModule()
  return canvasModule
}

async function loadCanvasModule(): Promise<CanvasModule | null> {
  if (host.OffscreenCanvas || host.document || !host.process?.versions?.node) return null
  // In a variable, since a bundler would otherwise demand the package.
  const name = "@napi-rs/canvas"
  try {
    loadedCanvasModule = (await import(/* @vite-ignore */ name)) as CanvasModule
  } catch {
    loadedCanvasModule = null
  }
  return loadedCanvasModule
}

/** The 2D context of a new canvas of the platform, or null where it has none or refuses the size. */
export function createPlatformCanvas(width: number, height: number): DrawingSurface | null {
  try {
    const canvas = newCanvas(width, height)
    // Raster operations read pixels back all the time, which a canvas on the graphics card does slowly.
    return canvas?.getContext("2d", { willReadFrequently: true }) ?? null
  } catch {
    return null
  }
}

function newCanvas(width: number, height: number): HostCanvas | null {
  if (host.OffscreenCanvas) return new host.OffscreenCanvas(width, height)
  if (host.document) {
    return Object.assign(host.document.createElement("canvas"), { width, height })
  }
  return loadedCanvasModule?.createCanvas(width, height) ?? null
}

/** Null when the platform has no decoder or does not know the format. */
export async function decodeOnPlatform(bytes: Uint8Array): Promise<PlatformImage | null> {
  if (!host.createImageBitmap || !host.Blob) return null
  try {
    return await host.createImageBitmap(new host.Blob([bytes]))
  } catch {
    return null
  }
}

/** A zlib stream of the bytes, or null where the platform makes none. */
export async function deflateOnPlatform(bytes: Uint8Array): Promise<Uint8Array | null> {
  if (!host.CompressionStream || !host.Response) return null
  try {
    const { readable, writable } = new host.CompressionStream("deflate")
    const writer = writable.getWriter()
    // In one piece: handing over many small ones takes longer than packing them.
    const written = writer.write(bytes).then(() => writer.close())
    const [output] = await Promise.all([new host.Response(readable).arrayBuffer(), written])
    return new Uint8Array(output)
  } catch {
    return null
  }
}

/** Each piece may become a thousand times as long before anybody can stop it. */
const INFLATED_PIECE = 1 << 14

/** The first bytes of a zlib stream, `most` of them, or null where the platform reads none. */
export async function inflateOnPlatform(
  bytes: Uint8Array,
  most: number
): Promise<Uint8Array | null> {
  if (!host.DecompressionStream) return null
  const { readable, writable } = new host.DecompressionStream("deflate")
  const reader = readable.getReader()
  const writer = writable.getWriter()
  const write = async () => {
    for (let at = 0; at < bytes.length; at += INFLATED_PIECE) {
      await writer.write(bytes.subarray(at, at + INFLATED_PIECE))
    }
    await writer.close()
  }
  // It fails when the reader has enough, and where the stream is corrupt, which the reader meets, too.
  const written = write().catch(() => {})
  const output = new Uint8Array(most)
  let filled = 0
  try {
    while (filled < most) {
      const { done, value } = await reader.read()
      if (done || !value) break
      output.set(value.subarray(0, most - filled), filled)
      filled += Math.min(value.length, most - filled)
    }
    await reader.cancel()
    await written
  } catch {
    return null
  }
  return output.subarray(0, filled)
}

export function warn(message: string, ...details: readonly unknown[]): void {
  host.console?.warn(`[emf-converter] ${message}`, ...details)
}

import { readFileSync } from "node:fs"

/** As far as it is needed here; Node's own types know it only with a browser's. */
declare const WebAssembly: {
  readonly Module: new (bytes: Uint8Array) => object
  readonly Instance: new (module: object, imports: object) => { readonly exports: object }
}

interface OpusExports {
  readonly memory: { readonly buffer: ArrayBuffer }
  readonly _initialize: () => void
  readonly malloc: (size: number) => number
  readonly free: (pointer: number) => void
  readonly opus_strerror: (code: number) => number
  readonly opus_encoder_get_size: (channels: number) => number
  readonly opus_encoder_init: (
    encoder: number,
    sampleRate: number,
    channels: number,
    application: number
  ) => number
  readonly opus_encode: (
    encoder: number,
    pcm: number,
    frameSize: number,
    packet: number,
    maxPacketBytes: number
  ) => number
  readonly opus_encoder_ctl_set: (encoder: number, request: number, value: number) => number
  readonly opus_encoder_ctl_get: (encoder: number, request: number) => number
}

export class OpusError extends Error {
  override readonly name = "OpusError"
  readonly code: number

  constructor(operation: string, code: number, description: string) {
    super(`${operation}: ${description}`)
    this.code = code
  }
}

/** The encoder's library, with a memory of its own. */
export class OpusLibrary {
  readonly calls: OpusExports

  constructor(path: string) {
    const { exports } = new WebAssembly.Instance(new WebAssembly.Module(readFileSync(path)), {
      // It neither reads nor writes files.
      wasi_snapshot_preview1: { fd_seek() {}, fd_write() {}, fd_close() {}, proc_exit() {} },
      env: { emscripten_notify_memory_growth() {} }
    })
    this.calls = exports as OpusExports
    // oxlint-disable-next-line no-underscore-dangle -- the library's own name
    this.calls._initialize()
  }

  /** Until the memory grows: never keep it. */
  get memory(): Uint8Array {
    return new Uint8Array(this.calls.memory.buffer)
  }

  /** Gives the answer of a call, which is an error below zero. */
  check(operation: string, answer: number): number {
    if (answer >= 0) return answer
    const { memory } = this
    const start = this.calls.opus_strerror(answer)
    const description = Buffer.from(memory.subarray(start, memory.indexOf(0, start)))
    throw new OpusError(operation, answer, description.toString("latin1"))
  }
}

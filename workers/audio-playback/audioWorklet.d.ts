/** What only audio worklets have. The compiler's libraries do not know it. */
declare abstract class AudioWorkletProcessor {
  readonly port: MessagePort
  abstract process(
    inputs: readonly (readonly Float32Array[])[],
    outputs: readonly (readonly Float32Array[])[]
  ): boolean
}

declare function registerProcessor(
  name: string,
  // The page gives what its processor wants.
  processor: new (node: { readonly processorOptions: any }) => AudioWorkletProcessor
): void

/** Of the context, in samples a second. */
declare const sampleRate: number

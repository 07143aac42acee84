const CHUNK_INTERVAL_MS = 16
/** In characters. */
const CHUNK_SIZE = 40

/** Tells the beginning of a text, longer each time, as an answer arrives. Gives the function that stops it. */
export function streamText(
  text: string,
  onProgress: (shown: string, isComplete: boolean) => void
): () => void {
  let length = 0
  const timer = setInterval(() => {
    length = Math.min(length + CHUNK_SIZE, text.length)
    const isComplete = length === text.length
    if (isComplete) clearInterval(timer)
    onProgress(text.slice(0, length), isComplete)
  }, CHUNK_INTERVAL_MS)
  return () => clearInterval(timer)
}

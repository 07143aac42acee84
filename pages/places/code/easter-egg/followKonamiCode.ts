const sequence = [
  "ArrowUp",
  "ArrowUp",
  "ArrowDown",
  "ArrowDown",
  "ArrowLeft",
  "ArrowRight",
  "ArrowLeft",
  "ArrowRight",
  "b",
  "a"
]

/** Calls back when the keys are pressed in their order. Gives the function that ends it. */
export function followKonamiCode(onComplete: () => void): () => void {
  let last: readonly string[] = []
  const hear = ({ key, target }: KeyboardEvent): void => {
    const isWriting =
      target instanceof Element && target.closest("input, textarea, [contenteditable]")
    last = isWriting
      ? []
      : [...last, key.length === 1 ? key.toLowerCase() : key].slice(-sequence.length)
    if (last.join() !== sequence.join()) return
    last = []
    onComplete()
  }
  window.addEventListener("keydown", hear)
  return () => window.removeEventListener("keydown", hear)
}

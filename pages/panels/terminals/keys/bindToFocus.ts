/** Hears when the focus comes into an element and when it has left it. Gives the function that ends it. */
export function bindToFocus(host: HTMLElement, onChange: () => void): () => void {
  const leave = ({ relatedTarget }: FocusEvent): void => {
    if (relatedTarget instanceof Node && host.contains(relatedTarget)) return
    // By then the focus is where it goes.
    queueMicrotask(onChange)
  }
  host.addEventListener("focusin", onChange)
  host.addEventListener("focusout", leave)
  return () => {
    host.removeEventListener("focusin", onChange)
    host.removeEventListener("focusout", leave)
  }
}

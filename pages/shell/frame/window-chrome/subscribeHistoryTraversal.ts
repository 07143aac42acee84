/** Tells of each step through the page's history, and of each new one. Gives the function that ends it. */
export function subscribeHistoryTraversal(onStoreChange: () => void): () => void {
  // A new entry can take away the way forward, and only this interface tells of it.
  const navigation = "navigation" in window ? window.navigation : undefined
  navigation?.addEventListener("currententrychange", onStoreChange)
  window.addEventListener("popstate", onStoreChange)
  return () => {
    navigation?.removeEventListener("currententrychange", onStoreChange)
    window.removeEventListener("popstate", onStoreChange)
  }
}

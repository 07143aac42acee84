/** Puts the text of each custom emoji in its place. Tells whether there were any. */
export function replaceCustomEmojiElements(element: Element): boolean {
  const emojis = element.querySelectorAll("[data-custom-emoji]")
  for (const emoji of emojis) {
    const shortcode = emoji.getAttribute("data-custom-emoji")
    emoji.replaceWith(emoji.getAttribute("alt") ?? (shortcode ? `:${shortcode}:` : ""))
  }
  return emojis.length > 0
}

import "./markdown.css"

/** Gives elements that are no answer the look of one, such as those of an editor. */
export const MARKDOWN_CLASS = "markdown"

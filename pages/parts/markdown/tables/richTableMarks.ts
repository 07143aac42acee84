/** By these marks copying finds rich tables on the page. */
export const RICH_TABLE_CLASSNAME = "markdown-rich-table"
export const RICH_TABLE_TITLE_BAR_CLASSNAME = "markdown-rich-table-title"
/** The whole table as plain HTML. */
export const RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME = "data-table-html"
export const RICH_TABLE_TITLE_ATTRIBUTE_NAME = "data-table-title"

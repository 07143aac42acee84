import commonTheme from "tailwindcss/theme.css?raw"
import theme from "../styles/theme.css?raw"
import tokens from "../styles/tokens.css?raw"
import base from "./page-kit.css?raw"

export const baseStylesheet = `${tokens}\n${base}`

/** Our names, and those that everybody knows. */
export const themeStylesheet = `${commonTheme}\n${theme}`

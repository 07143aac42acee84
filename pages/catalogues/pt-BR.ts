// Written by `npm run generate`.
import { joinMessages, type Messages } from "#shared/i18n/messages.ts"

export default joinMessages(
  import.meta.glob<Messages>(["../**/pt-BR.json", "../../shared/**/pt-BR.json"], {
    eager: true,
    import: "default"
  })
)

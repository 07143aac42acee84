import { Fragment } from "react"

/** Such as "9:30 AM · Nora, Idris". Each runs as the app's language does, whatever name it begins with. */
export const DetailLine = ({
  details
}: {
  readonly details: readonly (string | null | undefined | false)[]
}) =>
  details
    .filter((detail): detail is string => Boolean(detail))
    .map((detail, index) => (
      <Fragment key={detail}>
        {index > 0 && " · "}
        <span className="[unicode-bidi:isolate]">{detail}</span>
      </Fragment>
    ))

import { Fragment } from "react"

/** Such as "9:30 AM · Nora, Idris". Each detail keeps its own direction, whatever stands beside it. */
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
        <bdi>{detail}</bdi>
      </Fragment>
    ))

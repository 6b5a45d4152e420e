export interface SignatureExtras {
  /** The signature as it was: a PNG as a data address. */
  canvasValue?: string
}

export type Point = readonly [x: number, y: number]
/** What one touch of the finger has drawn. */
export type Stroke = Point[]

const middle = ([x, y]: Point, [toX, toY]: Point): Point => [(x + toX) / 2, (y + toY) / 2]

/**
 * Draws a stroke from its point `from` on. The curve runs through the middles between the points, which takes
 * the corners off a fast signature, and reaches to the last point, where the finger is.
 */
export function drawStroke(context: CanvasRenderingContext2D, stroke: Stroke, from = 1): void {
  context.lineWidth = 5
  context.lineCap = context.lineJoin = 'round'
  context.beginPath()
  context.moveTo(...(from > 1 ? middle(stroke[from - 2]!, stroke[from - 1]!) : stroke[0]!))
  for (let at = from; at < stroke.length; at++) {
    context.quadraticCurveTo(...stroke[at - 1]!, ...middle(stroke[at - 1]!, stroke[at]!))
  }
  const [x, y] = stroke.at(-1)!
  // A touch without a movement is a dot.
  context.lineTo(x + 0.01, y)
  context.stroke()
}

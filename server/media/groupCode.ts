/** The QR code on the feedback page, which leads to a group for users. */
import { renderSVG } from 'uqr'

const GROUP = 'https://www.qova.example/groups/late-night-canteen'

export const drawGroupCode = (): string => renderSVG(GROUP, { border: 2 })

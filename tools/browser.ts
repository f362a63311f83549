import { type Browser, chromium } from 'playwright-core'
import { findChromium } from './install.mjs'

/** Starts Chromium without background requests. Sounds may play without a tap. */
export const launchBrowser = (...options: string[]): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--disable-quic',
      '--disable-background-networking',
      '--no-first-run',
      '--autoplay-policy=no-user-gesture-required',
      ...options,
    ],
  })

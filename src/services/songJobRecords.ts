/** Records of the jobs that make files from a song. */

/** 1: running, 2: done, 3: failed. Missing if nobody has asked for the files. */
export type ServerJobStatus = 1 | 2 | 3

export interface StemJobs {
  /** Voice and accompaniment. */
  two_status?: ServerJobStatus
  vocal_url?: string
  instrumental_url?: string
  /** Every instrument by itself. */
  full_status?: ServerJobStatus
  all_tracks_zip_url?: string
}

export interface MidiJob {
  state?: 'running' | 'transcoding' | 'complete' | 'failed'
  midi_zip_url?: string
  stems_zip_url?: string
  credit_cost?: number
  /** Credits were taken. This happens only once per song. */
  charged?: boolean
  refunded?: boolean
}

export interface ScoreJob {
  status?: ServerJobStatus
  archive_url?: string
  /** Numbered notation. */
  pdf_url?: string
  staff_pdf_url?: string
  musicxml_url?: string
}

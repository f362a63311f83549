/** Tab names, page titles, app-level toasts and other small areas. */
export default {
  'nav.discover': 'Discover',
  'nav.create': 'Create',
  'nav.profile': 'Profile',
  'nav.discover_guide': 'Find songs to love',
  'nav.create_guide': 'Write a song of your own',

  'nav.page.qova_director_s_edition': "QOVA Director's Edition",
  'nav.page.write_songs_as_long_as_you': 'Anyone can write songs',
  'nav.page.confirm_batch_deposit_of_certificates': 'Confirm batch certification',
  'nav.page.batch_management': 'Batch management',
  'nav.page.badge_details': 'Badge details',
  'nav.page.my_badge': 'My badges',
  'nav.page.campaign_image': 'Event',
  'nav.page.campaign_web': 'Event',
  'nav.page.payment_results': 'Payment result',
  'nav.page.create_a_playlist_or_album': 'Create a playlist or album',
  'nav.page.songlist_details': 'Playlist',
  'nav.page.songlist_information': 'Playlist details',
  'nav.page.edit_playlist': 'Edit playlist',
  'nav.page.favorite_music': 'Songs you like',
  'nav.page.album_details': 'Album',
  'nav.page.album_information': 'Album details',
  'nav.page.edit_album': 'Edit album',
  'nav.page.the_page_could_not_be_loaded': 'The page could not be loaded',
  'nav.page.added_uses': 'Added {value1} uses, ',
  'nav.page.seconds': '{value1} seconds',
  // value1, value2: numbers; how long the agent has been thinking
  'nav.page.min_sec': '{value1} min {value2} sec',
  'nav.page.use_the_selected_aspect_ratio': 'Use the selected aspect ratio',
  'nav.page.your_reference': 'Your reference',
  'nav.page.previous_image': 'Previous image',
  'nav.page.update_pending': 'Update pending',
  'nav.page.image_pending': 'Image pending',
  'nav.page.shot': 'Shot',
  'nav.page.design': 'Design',
  'nav.page.draw_a_reference_image_for_this': 'Draw a reference image for this design.',
  'nav.page.apply_the_feedback': 'Apply the feedback',
  'nav.page.revise_the_next_version_using_my': 'Revise the next version using my feedback.',
  'nav.page.upgrade_to': 'Upgrade to {value1}',
  'nav.page.subscribe_to': 'Subscribe to {value1}',

  'errors.login_required': 'Please log in first.',

  'app.press_back_again_to_exit': 'Press back again to exit',
  'app.update_required': 'Please update the app to continue',

  'launch.home.open_failed': 'QOVA couldn’t open',
  'launch.home.retry_open': 'Something got in the way. Please try again.',

  'index.home_campaign_popup.close_activity_entrance': 'Close event',

  // value1: the verb "Listen" or "Pause"; value2: the name of the voice
  'voice.voice_preview_art.sample': '{value1} {value2} sample',
} as const

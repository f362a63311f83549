/** The privacy policy, with the differences between phones. */
import type { LegalText } from './legalText'
import { androidSdks, iosSdks } from './outsideSdks'

/**
 * Parts marked `only` differ by platform. Three places in the body come as an android, ios and
 * other trio: transaction data, device information and the outside services list, so an edit to
 * one variant usually means checking its two siblings. The sensitive information notice is android
 * only and has no counterpart. An inner array is one paragraph built from pieces in order, where
 * `plain` holds literal characters instead of a key: the location item is '3. ', then a strong
 * key, then the rest, so its number must be edited by hand if items move. Some keys, such as
 * `voice_data`, appear more than once, so rewording one changes each place.
 */
export const privacyPolicy: LegalText = {
  title: 'legal.privacy_content.qova_privacy_policy',
  dates: ['legal.privacy_content.update_date_october_19_2026_effective'],
  sections: [
    {
      heading: 'legal.privacy_content.text_1_scope_of_application_of_the',
      body: [
        'legal.privacy_content.text_1_this_privacy_policy_applies_to',
        'legal.privacy_content.text_2_this_policy_does_not_apply',
        'legal.privacy_content.text_3_there_may_be_differences_in',
      ],
    },
    {
      only: 'android',
      isNotice: true,
      heading: 'legal.privacy_content.special_reminder_for_sensitive_personal_information',
      body: [
        [
          'legal.privacy_content.according_to_gb_t_35273_2020',
          { strong: 'legal.privacy_content.personally_sensitive_information' },
          'legal.privacy_content.please_read_carefully_and_fully_understand',
        ],
        [
          { plain: '• ' },
          { strong: 'legal.privacy_content.mobile_phone_number' },
          'legal.privacy_content.collected_when_registering_logging_in',
        ],
        [
          { plain: '• ' },
          { strong: 'legal.privacy_content.payment_information_order_number_payment_time' },
          'legal.privacy_content.collected_when_paying_for_services_only',
        ],
        [
          { plain: '• ' },
          { strong: 'legal.privacy_content.voice_data' },
          'legal.privacy_content.only_processed_if_you_actively_use',
        ],
        [
          { plain: '• ' },
          { strong: 'legal.privacy_content.browsing_information_and_usage_logs' },
          'legal.privacy_content.music_playing_browsing_likes_and_other',
        ],
        [
          { plain: '• ' },
          { strong: 'legal.privacy_content.precise_location_information' },
          'legal.privacy_content.approximate_city_level_location_is_only',
        ],
        [
          { plain: '• ' },
          { strong: 'legal.privacy_content.id_card_number_real_name' },
          'legal.privacy_content.collected_when_purchasing_the_creation_certificate',
        ],
        [
          { plain: '• ' },
          { strong: 'legal.privacy_content.personal_information_of_minors_under_the' },
          'legal.privacy_content.can_only_be_collected_with_the',
        ],
      ],
    },
    {
      heading: 'legal.privacy_content.text_2_information_we_collect',
      body: [
        { sub: 'legal.privacy_content.text_1_registration_login_and_personal_information' },
        [
          'legal.privacy_content.text_1_what_you_provided_when_you',
          { strong: 'auth.phone' },
          'legal.privacy_content.verification_code_or_basic_information_such',
          { strong: 'legal.privacy_content.id_card_number_name' },
          'legal.privacy_content.only_for_compliance_verification_and_not',
        ],
        [
          'legal.privacy_content.text_2_device_information_such_as_device',
          { strong: 'legal.privacy_content.friend_information' },
          'legal.privacy_content.is_sensitive_information_you_can_refuse',
        ],
        'legal.privacy_content.text_3_personal_profile_information_you_can',
        'legal.privacy_content.text_4_age_and_birthday_date_of',
        { sub: 'legal.privacy_content.text_2_service_usage_information' },
        'legal.privacy_content.text_1_ai_music_creation_service_when',
        'legal.privacy_content.text_2_playback_and_community_interaction_when',
        'legal.privacy_content.text_3_software_and_hardware_permission_usage',
        {
          list: [
            [
              'legal.privacy_content.text_1_microphone_permission_when_you_choose',
              { strong: 'legal.privacy_content.voice_data' },
              'legal.privacy_content.is_only_used_to_complete_speech',
            ],
            'legal.privacy_content.text_2_camera_album_permissions_when_you',
            'legal.privacy_content.text_3_clipboard_information_to_facilitate_you',
          ],
        },
        {
          only: 'ios',
          body: [
            [
              'legal.privacy_content.text_4_transaction_related_information_if_you',
              { strong: 'legal.privacy_content.payment_account_information' },
              { plain: '.' },
            ],
          ],
        },
        {
          only: 'android',
          body: [
            [
              'legal.privacy_content.text_4_transaction_related_information_if_you_2',
              { strong: 'legal.privacy_content.payment_channel_order_number_product_description' },
              'legal.privacy_content.used_to_create_orders_verify_payment',
            ],
          ],
        },
        {
          only: 'other',
          body: [
            [
              'legal.privacy_content.text_4_transaction_related_information_if_you_3',
              { strong: 'legal.privacy_content.payment_channel_transaction_order_number' },
              'legal.privacy_content.and_other_information_are_used_to',
            ],
          ],
        },
        'legal.privacy_content.text_5_customer_service_communication_information_records',
        { sub: 'legal.privacy_content.text_3_equipment_and_location_information_optional' },
        {
          only: 'android',
          body: ['legal.privacy_content.text_1_device_information_including_device_model'],
        },
        {
          only: 'ios',
          body: ['legal.privacy_content.text_1_device_information_including_device_model_2'],
        },
        {
          only: 'other',
          body: ['legal.privacy_content.text_1_device_information_including_device_model_3'],
        },
        'legal.privacy_content.text_2_advertising_attribution_and_delivery_effect',
        [
          { plain: '3. ' },
          { strong: 'legal.privacy_content.location_information' },
          'legal.privacy_content.the_approximate_location_such_as_city',
        ],
        { sub: 'legal.privacy_content.text_4_content_recommendation_related_information' },
        [
          'legal.privacy_content.text_1_we_may_use_your',
          { strong: 'legal.privacy_content.application_usage_log_web_browsing_information' },
          'legal.privacy_content.browse_like_audition_operations_etc_recommend',
        ],
        'legal.privacy_content.text_2_the_music_content_recommendation_mechanism',
        { sub: 'legal.privacy_content.text_5_other_necessary_information' },
        'legal.privacy_content.text_1_third_party_binding_and_sharing',
        'legal.privacy_content.text_2_points_and_invitation_system_when',
      ],
    },
    {
      heading: 'legal.privacy_content.text_3_purpose_of_use_of_personal',
      body: [
        'legal.privacy_content.text_1_provide_you_with_core_functions',
        'legal.privacy_content.text_2_experience_optimization_and_product_iteration',
        'legal.privacy_content.text_3_security_and_compliance_risk_control',
        'legal.privacy_content.text_4_audit_guarantee_based_on_compliance',
        'legal.privacy_content.text_5_advertising_attribution_and_delivery_effect',
      ],
    },
    {
      heading: 'legal.privacy_content.text_4_storage_of_personal_information',
      body: [
        'legal.privacy_content.text_1_storage_period_we_will_only',
        {
          list: [
            'legal.privacy_content.text_1_account_duration_store_your_registration',
            'legal.privacy_content.text_2_after_account_cancellation_except_for',
            'legal.privacy_content.text_3_temporary_data_such_as_clipboard',
          ],
        },
        'legal.privacy_content.text_2_storage_area_your_personal_information',
        'legal.privacy_content.text_3_storage_security_we_adopt_technologies',
      ],
    },
    {
      heading: 'legal.privacy_content.text_5_cookies_and_local_storage',
      body: [
        'legal.privacy_content.text_1_we_may_use_cookies_and',
        'legal.privacy_content.text_2_you_can_manage_these_technologies',
      ],
    },
    {
      heading: 'legal.privacy_content.text_6_sharing_transfer_and_public_disclosure',
      body: [
        'legal.privacy_content.text_1_sharing',
        {
          list: [
            'legal.privacy_content.text_1_only_share_your_information_with',
            'legal.privacy_content.text_2_provide_necessary_information_to_relevant',
            'legal.privacy_content.text_3_share_anonymized_and_de_identified',
            'legal.privacy_content.text_4_sharing_related_to_advertising_attribution',
            'legal.privacy_content.text_5_sharing_related_to_third_party',
          ],
        },
        'legal.privacy_content.text_2_transfer_we_will_not_transfer',
        'legal.privacy_content.text_3_public_disclosure_your_personal_information',
      ],
    },
    {
      heading: 'legal.privacy_content.text_7_your_rights',
      body: [
        'legal.privacy_content.text_1_check_and_correct_you_can',
        'legal.privacy_content.text_2_deletion_and_cancellation_you_can',
        'legal.privacy_content.text_3_withdraw_authorization_you_can_withdraw',
        'legal.privacy_content.text_4_complaints_and_feedback_if_you',
      ],
    },
    {
      heading: 'legal.privacy_content.text_8_protection_of_minors',
      body: [
        [
          'legal.privacy_content.text_1_if_you',
          { strong: 'legal.privacy_content.under_fourteen_years_old' },
          'legal.privacy_content.you_need_to_be_accompanied_by',
          { strong: 'legal.privacy_content.personal_information_of_minors_under_the' },
          'legal.privacy_content.is_personal_sensitive_information_and_we',
        ],
        'legal.privacy_content.text_2_we_will_not_actively_collect',
        'legal.privacy_content.text_3_in_youth_mode_we_will',
      ],
    },
    {
      heading: 'legal.privacy_content.text_9_third_party_services',
      body: [
        'legal.privacy_content.text_1_the_platform_may_contain_third',
        { only: 'android', body: [{ list: androidSdks }] },
        { only: 'ios', body: [{ list: iosSdks }] },
        {
          only: 'other',
          body: [{ list: ['legal.privacy_content.the_current_service_platform_may_rely'] }],
        },
        { lead: 'legal.privacy_content.text_2_tencent_cloud_intelligent_voice_service' },
        'legal.privacy_content.when_you_actively_use_voice_input',
        {
          list: [
            'legal.privacy_content.purpose_of_processing_convert_the_short',
            'legal.privacy_content.processing_information_types_real_time_voice',
            'legal.privacy_content.provider_tencent_cloud_computing_beijing_co',
            'legal.privacy_content.save_rules_we_do_not_save',
            { link: 'legal.privacy_content.tencent_cloud_privacy_statement', to: 'tencent-cloud' },
          ],
        },
        { lead: 'legal.privacy_content.text_3_third_party_ai_music_generation' },
        'legal.privacy_content.in_order_to_provide_you_with',
        { lead: 'legal.privacy_content.text_1_data_recipient_identity_information_and' },
        {
          list: [
            { lead: 'legal.privacy_content.bytedance_volcano_engine_including_bean_bag' },
            'legal.privacy_content.processing_purpose_used_for_music_creation',
            'legal.privacy_content.the_provider_s_company_beijing_volcano',
            { link: 'legal.privacy_content.volcano_engine_privacy_policy', to: 'volcano-engine' },
            { lead: 'legal.privacy_content.minimax_xiyu_technology' },
            'legal.privacy_content.processing_purpose_used_for_music_creation',
            'legal.privacy_content.the_company_where_the_provider_is',
            { link: 'legal.privacy_content.minimax_privacy_policy', to: 'minimax' },
            'legal.privacy_content.other_compliant_ai_data_processing_service',
          ],
        },
        { lead: 'legal.privacy_content.text_2_data_content_sent' },
        {
          list: [
            'legal.privacy_content.when_you_use_the_ai_music',
            'legal.privacy_content.the_lyrics_text_content_you_entered',
            'legal.privacy_content.music_style_description_or_label_style',
            'legal.privacy_content.reference_pictures_you_actively_upload_if',
          ],
        },
        { lead: 'legal.privacy_content.text_3_data_not_sent' },
        {
          list: [
            { warning: 'legal.privacy_content.we_will_never_send_the_following' },
            'legal.privacy_content.your_mobile_phone_number_email_and',
            'legal.privacy_content.device_identification_such_as_device_imei',
            'legal.privacy_content.your_personal_information_such_as_avatar',
            'legal.privacy_content.real_name_information_such_as_real',
          ],
        },
        { lead: 'legal.privacy_content.text_4_data_use_purpose_and_protection' },
        {
          list: [
            'legal.privacy_content.purpose_of_use_only_used_for',
            'legal.privacy_content.transmission_security_all_data_is_transmitted',
            'legal.privacy_content.storage_restrictions_the_third_party_ai',
            'legal.privacy_content.contract_agreement_we_have_signed_a',
          ],
        },
        { lead: 'legal.privacy_content.text_5_user_rights' },
        {
          list: [
            'legal.privacy_content.you_have_the_right_to_refuse',
            'legal.privacy_content.you_can_view_or_withdraw_your',
          ],
        },
        'legal.privacy_content.text_4_the_privacy_rules_of_third',
        'legal.privacy_content.text_5_we_will_not_actively_obtain',
      ],
    },
    {
      heading: 'legal.privacy_content.text_10_policy_update',
      body: [
        'legal.privacy_content.text_1_we_may_update_this_privacy',
        'legal.privacy_content.text_2_for_major_updates_such_as',
      ],
    },
    {
      heading: 'legal.privacy_content.text_11_contact_us',
      body: [
        'legal.privacy_content.if_you_have_any_questions_about',
        'legal.privacy_content.operating_entity',
        'legal.privacy_content.customer_service_email',
        'legal.privacy_content.office_address',
        'legal.privacy_content.we_will_respond_to_your_question',
      ],
    },
  ],
}

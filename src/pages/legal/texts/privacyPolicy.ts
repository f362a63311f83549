/** The privacy policy, with what differs from phone to phone. */
import type { LegalText } from './legalText'
import { androidSdks, iosSdks } from './outsideSdks'

export const privacyPolicy: LegalText<'legal.privacy_content.'> = {
  family: 'legal.privacy_content.',
  title: 'qova_privacy_policy',
  dates: ['update_date_october_19_2026_effective'],
  sections: [
    {
      heading: 'text_1_scope_of_application_of_the',
      body: [
        'text_1_this_privacy_policy_applies_to',
        'text_2_this_policy_does_not_apply',
        'text_3_there_may_be_differences_in',
      ],
    },
    {
      only: 'android',
      isNotice: true,
      heading: 'special_reminder_for_sensitive_personal_information',
      body: [
        [
          'according_to_gb_t_35273_2020',
          { strong: 'personally_sensitive_information' },
          'please_read_carefully_and_fully_understand',
        ],
        [
          { plain: '• ' },
          { strong: 'mobile_phone_number' },
          'collected_when_registering_logging_in',
        ],
        [
          { plain: '• ' },
          { strong: 'payment_information_order_number_payment_time' },
          'collected_when_paying_for_services_only',
        ],
        [{ plain: '• ' }, { strong: 'voice_data' }, 'only_processed_if_you_actively_use'],
        [
          { plain: '• ' },
          { strong: 'browsing_information_and_usage_logs' },
          'music_playing_browsing_likes_and_other',
        ],
        [
          { plain: '• ' },
          { strong: 'precise_location_information' },
          'approximate_city_level_location_is_only',
        ],
        [
          { plain: '• ' },
          { strong: 'id_card_number_real_name' },
          'collected_when_purchasing_the_creation_certificate',
        ],
        [
          { plain: '• ' },
          { strong: 'personal_information_of_minors_under_the' },
          'can_only_be_collected_with_the',
        ],
      ],
    },
    {
      heading: 'text_2_information_we_collect',
      body: [
        { sub: 'text_1_registration_login_and_personal_information' },
        [
          'text_1_what_you_provided_when_you',
          { general: 'auth.phone' },
          'verification_code_or_basic_information_such',
          { strong: 'id_card_number_name' },
          'only_for_compliance_verification_and_not',
        ],
        [
          'text_2_device_information_such_as_device',
          { strong: 'friend_information' },
          'is_sensitive_information_you_can_refuse',
        ],
        'text_3_personal_profile_information_you_can',
        'text_4_age_and_birthday_date_of',
        { sub: 'text_2_service_usage_information' },
        'text_1_ai_music_creation_service_when',
        'text_2_playback_and_community_interaction_when',
        'text_3_software_and_hardware_permission_usage',
        {
          list: [
            [
              'text_1_microphone_permission_when_you_choose',
              { strong: 'voice_data' },
              'is_only_used_to_complete_speech',
            ],
            'text_2_camera_album_permissions_when_you',
            'text_3_clipboard_information_to_facilitate_you',
          ],
        },
        {
          only: 'ios',
          body: [
            [
              'text_4_transaction_related_information_if_you',
              { strong: 'payment_account_information' },
              { plain: '。' },
            ],
          ],
        },
        {
          only: 'android',
          body: [
            [
              'text_4_transaction_related_information_if_you_2',
              { strong: 'payment_channel_order_number_product_description' },
              'used_to_create_orders_verify_payment',
            ],
          ],
        },
        {
          only: 'other',
          body: [
            [
              'text_4_transaction_related_information_if_you_3',
              { strong: 'payment_channel_transaction_order_number' },
              'and_other_information_are_used_to',
            ],
          ],
        },
        'text_5_customer_service_communication_information_records',
        { sub: 'text_3_equipment_and_location_information_optional' },
        { only: 'android', body: ['text_1_device_information_including_device_model'] },
        { only: 'ios', body: ['text_1_device_information_including_device_model_2'] },
        { only: 'other', body: ['text_1_device_information_including_device_model_3'] },
        'text_2_advertising_attribution_and_delivery_effect',
        [
          { plain: '3. ' },
          { strong: 'location_information' },
          'the_approximate_location_such_as_city',
        ],
        { sub: 'text_4_content_recommendation_related_information' },
        [
          'text_1_we_may_use_your',
          { strong: 'application_usage_log_web_browsing_information' },
          'browse_like_audition_operations_etc_recommend',
        ],
        'text_2_the_music_content_recommendation_mechanism',
        { sub: 'text_5_other_necessary_information' },
        'text_1_third_party_binding_and_sharing',
        'text_2_points_and_invitation_system_when',
      ],
    },
    {
      heading: 'text_3_purpose_of_use_of_personal',
      body: [
        'text_1_provide_you_with_core_functions',
        'text_2_experience_optimization_and_product_iteration',
        'text_3_security_and_compliance_risk_control',
        'text_4_audit_guarantee_based_on_compliance',
        'text_5_advertising_attribution_and_delivery_effect',
      ],
    },
    {
      heading: 'text_4_storage_of_personal_information',
      body: [
        'text_1_storage_period_we_will_only',
        {
          list: [
            'text_1_account_duration_store_your_registration',
            'text_2_after_account_cancellation_except_for',
            'text_3_temporary_data_such_as_clipboard',
          ],
        },
        'text_2_storage_area_your_personal_information',
        'text_3_storage_security_we_adopt_technologies',
      ],
    },
    {
      heading: 'text_5_cookies_and_local_storage',
      body: ['text_1_we_may_use_cookies_and', 'text_2_you_can_manage_these_technologies'],
    },
    {
      heading: 'text_6_sharing_transfer_and_public_disclosure',
      body: [
        'text_1_sharing',
        {
          list: [
            'text_1_only_share_your_information_with',
            'text_2_provide_necessary_information_to_relevant',
            'text_3_share_anonymized_and_de_identified',
            'text_4_sharing_related_to_advertising_attribution',
            'text_5_sharing_related_to_third_party',
          ],
        },
        'text_2_transfer_we_will_not_transfer',
        'text_3_public_disclosure_your_personal_information',
      ],
    },
    {
      heading: 'text_7_your_rights',
      body: [
        'text_1_check_and_correct_you_can',
        'text_2_deletion_and_cancellation_you_can',
        'text_3_withdraw_authorization_you_can_withdraw',
        'text_4_complaints_and_feedback_if_you',
      ],
    },
    {
      heading: 'text_8_protection_of_minors',
      body: [
        [
          'text_1_if_you',
          { strong: 'under_fourteen_years_old' },
          'you_need_to_be_accompanied_by',
          { strong: 'personal_information_of_minors_under_the' },
          'is_personal_sensitive_information_and_we',
        ],
        'text_2_we_will_not_actively_collect',
        'text_3_in_youth_mode_we_will',
      ],
    },
    {
      heading: 'text_9_third_party_services',
      body: [
        'text_1_the_platform_may_contain_third',
        { only: 'android', body: [{ list: androidSdks }] },
        { only: 'ios', body: [{ list: iosSdks }] },
        { only: 'other', body: [{ list: ['the_current_service_platform_may_rely'] }] },
        { lead: 'text_2_tencent_cloud_intelligent_voice_service' },
        'when_you_actively_use_voice_input',
        {
          list: [
            'purpose_of_processing_convert_the_short',
            'processing_information_types_real_time_voice',
            'provider_tencent_cloud_computing_beijing_co',
            'save_rules_we_do_not_save',
            { link: 'tencent_cloud_privacy_statement', to: 'tencent-cloud' },
          ],
        },
        { lead: 'text_3_third_party_ai_music_generation' },
        'in_order_to_provide_you_with',
        { lead: 'text_1_data_recipient_identity_information_and' },
        {
          list: [
            { lead: 'bytedance_volcano_engine_including_bean_bag' },
            'processing_purpose_used_for_music_creation',
            'the_provider_s_company_beijing_volcano',
            { link: 'volcano_engine_privacy_policy', to: 'volcano-engine' },
            { lead: 'minimax_xiyu_technology' },
            'processing_purpose_used_for_music_creation',
            'the_company_where_the_provider_is',
            { link: 'minimax_privacy_policy', to: 'minimax' },
            'other_compliant_ai_data_processing_service',
          ],
        },
        { lead: 'text_2_data_content_sent' },
        {
          list: [
            'when_you_use_the_ai_music',
            'the_lyrics_text_content_you_entered',
            'music_style_description_or_label_style',
            'reference_pictures_you_actively_upload_if',
          ],
        },
        { lead: 'text_3_data_not_sent' },
        {
          list: [
            { warning: 'we_will_never_send_the_following' },
            'your_mobile_phone_number_email_and',
            'device_identification_such_as_device_imei',
            'your_personal_information_such_as_avatar',
            'real_name_information_such_as_real',
          ],
        },
        { lead: 'text_4_data_use_purpose_and_protection' },
        {
          list: [
            'purpose_of_use_only_used_for',
            'transmission_security_all_data_is_transmitted',
            'storage_restrictions_the_third_party_ai',
            'contract_agreement_we_have_signed_a',
          ],
        },
        { lead: 'text_5_user_rights' },
        { list: ['you_have_the_right_to_refuse', 'you_can_view_or_withdraw_your'] },
        'text_4_the_privacy_rules_of_third',
        'text_5_we_will_not_actively_obtain',
      ],
    },
    {
      heading: 'text_10_policy_update',
      body: ['text_1_we_may_update_this_privacy', 'text_2_for_major_updates_such_as'],
    },
    {
      heading: 'text_11_contact_us',
      body: [
        'if_you_have_any_questions_about',
        'operating_entity',
        'customer_service_email',
        'office_address',
        'we_will_respond_to_your_question',
      ],
    },
  ],
}

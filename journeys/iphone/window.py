#!/usr/bin/python3
"""A WebKit window with the size of a phone, which iphone.ts controls."""
import os

import gi
gi.require_version('Gtk', '3.0')
gi.require_version('WebKit2', '4.1')
from gi.repository import Gtk, WebKit2

SAFARI = ('Mozilla/5.0 (iPhone; CPU iPhone OS 16_4 like Mac OS X) AppleWebKit/605.1.15 '
          '(KHTML, like Gecko) Version/16.4 Mobile/15E148 Safari/604.1')
folder = os.environ['PHONE_FOLDER']

# Pages see this as `prefers-reduced-motion`.
Gtk.Settings.get_default().set_property('gtk-enable-animations', False)
context = WebKit2.WebContext.new_with_website_data_manager(
    WebKit2.WebsiteDataManager(base_data_directory=folder, base_cache_directory=folder))
context.set_automation_allowed(True)
context.set_preferred_languages(['zh-CN'])


def show(_session):
    settings = WebKit2.Settings()
    settings.set_user_agent(SAFARI)
    settings.set_hardware_acceleration_policy(WebKit2.HardwareAccelerationPolicy.NEVER)
    # The other journeys disable service workers, too.
    features = WebKit2.Settings.get_all_features()
    for feature in (features.get(at) for at in range(features.get_length())):
        if feature.get_identifier() == 'ServiceWorkers':
            settings.set_feature_enabled(feature, False)
    settings.set_enable_write_console_messages_to_stdout(True)
    scripts = WebKit2.UserContentManager()
    scripts.add_script(WebKit2.UserScript.new(
        os.environ['PHONE_SCRIPT'], WebKit2.UserContentInjectedFrames.ALL_FRAMES, WebKit2.UserScriptInjectionTime.START, None, None))
    view = WebKit2.WebView(web_context=context, settings=settings, user_content_manager=scripts, is_controlled_by_automation=True)
    window = Gtk.Window()
    window.set_decorated(False)
    window.set_default_size(390, 844)
    window.add(view)
    window.show_all()
    return view


def started(_context, session):
    info = WebKit2.ApplicationInfo()
    info.set_name('phone')
    info.set_version(1, 0, 0)
    session.set_application_info(info)
    session.connect('create-web-view', show)


context.connect('automation-started', started)
Gtk.main()

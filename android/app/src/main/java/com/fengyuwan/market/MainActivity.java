package com.fengyuwan.market;

import android.graphics.Color;
import android.graphics.drawable.ColorDrawable;
import android.view.View;
import android.webkit.WebSettings;
import androidx.activity.EdgeToEdge;
import androidx.activity.SystemBarStyle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void load() {
        // Lets the pages extend behind the system bars. Before Android 15, that is not the default.
        EdgeToEdge.enable(
            this,
            SystemBarStyle.dark(Color.TRANSPARENT),
            SystemBarStyle.light(Color.TRANSPARENT, Color.TRANSPARENT)
        );
        super.load();
        whitenFoot();
        // Keeps Android from enlarging the texts: they would be cut off, since all other lengths follow the screen's
        // width. The app enlarges them itself, as far as there is room. The default font size tells it what the user
        // has chosen.
        WebSettings settings = getBridge().getWebView().getSettings();
        settings.setTextZoom(100);
        settings.setDefaultFontSize(Math.round(16 * getResources().getConfiguration().fontScale));
    }

    /**
     * Draws a white background behind the navigation buttons of the system. Before version 140, the WebView ends above
     * them, and the window would show its green there, which is meant for the status bar. Capacitor only supports a
     * single colour as the background of the window.
     */
    private void whitenFoot() {
        View window = getWindow().getDecorView();
        ColorDrawable foot = new ColorDrawable(Color.WHITE);
        window.getOverlay().add(foot);
        window.addOnLayoutChangeListener((view, left, top, right, bottom, oldLeft, oldTop, oldRight, oldBottom) ->
            foot.setBounds(0, view.getHeight() - view.getPaddingBottom(), view.getWidth(), view.getHeight())
        );
    }
}
